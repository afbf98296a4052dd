/*
 * Decides which items count as the same and does the arithmetic on lists of them. An item's record
 * type leads to a row in one table, which gives its ItemType and whether its first member is a
 * key; type lookup, matching, attributes and hashing build on that row. Members are read through
 * field descriptions, so the comparisons need no code per kind.
 */
#include "shared/Items.h"

namespace Shared {

namespace {

// A row's address serves as its identity when two items are compared, so a record type should have
// one row.
struct Kind {
    const RecordType* record;
    ItemType type;
    bool hasKey = false; // its first member tells the items of this type apart
};

constexpr Kind kinds[] = {
    {&recordType<MoneyItemTemplate>, ItemType::Money},
    {&recordType<DiceItemTemplate>, ItemType::Dice},
    {&recordType<IncomeItemTemplate>, ItemType::Income},
    {&recordType<DiceIncomeItemTemplate>, ItemType::DiceIncome},
    {&recordType<EmptyItemTemplate>, ItemType::Empty},
    {&recordType<FreeUpgradeItemTemplate>, ItemType::FreeUpgrade},
    {&recordType<FortuneWheelItemTemplate>, ItemType::FortuneWheel},
    {&recordType<CardPackItemTemplate>, ItemType::CardPack, true},
    {&recordType<BoosterItemTemplate>, ItemType::Booster, true},
    {&recordType<ChestItemTemplate>, ItemType::Chest, true},
    {&recordType<SkinItemTemplate>, ItemType::Skin, true},
    {&recordType<EventResourceItemTemplate>, ItemType::EventResource, true},
    {&recordType<EventContainerItemTemplate>, ItemType::EventContainer, true},
    {&recordType<ResourceItemTemplate>, ItemType::Resource, true},
};

// Shared by record types that the table lacks. It has no key, so two such items match whatever
// they hold.
constexpr Kind clientKind{nullptr, ItemType::Client};
// For a missing item. Its type is Empty as well, but as a row of its own it doesn't match an
// EmptyItemTemplate.
constexpr Kind noKind{nullptr, ItemType::Empty};

const Kind& KindOf(const Item& item)
{
    if (!item)
        return noKind;
    auto kind = std::ranges::find(kinds, item.Type(), &Kind::record);
    return kind == std::end(kinds) ? clientKind : *kind;
}

// The item must be present and of the record type that the field belongs to, or the offset means
// nothing.
const void* ValueOf(const Field& field, const Item& item)
{
    return reinterpret_cast<const char*>(&*item) + field.offset;
}

template <class Calculate> ItemDefinitionList WithAmounts(ItemDefinitionList items, Calculate calculate)
{
    for (ItemDefinition& item : items)
        item.Amount = calculate(item.Amount);
    return items;
}

}

const Item& MoneyItem()
{
    static const Item item = MoneyItemTemplate();
    return item;
}

const Item& DiceItem()
{
    static const Item item = DiceItemTemplate();
    return item;
}

const Item& IncomeItem()
{
    static const Item item = IncomeItemTemplate();
    return item;
}

const Item& DiceIncomeItem()
{
    static const Item item = DiceIncomeItemTemplate();
    return item;
}

ItemType GetItemType(const Item& item)
{
    return KindOf(item).type;
}

bool Match(const Item& a, const Item& b)
{
    const Kind& kind = KindOf(a);
    if (&kind != &KindOf(b))
        return false;
    if (!kind.hasKey)
        return true;

    // The key has to stay the first field: for a card pack that is PackRootKey, so IsPaidPack has
    // no say here.
    const Field& key = kind.record->fields.front();
    return AreEqual(ValueOf(key, a), ValueOf(key, b), *key.type);
}

bool StaysApart(const Item& item)
{
    ItemType type = GetItemType(item);
    return type == ItemType::Booster || type == ItemType::Chest || type == ItemType::CardPack ||
           type == ItemType::FreeUpgrade;
}

Map<String, Json> GetAttributes(const Item& item)
{
    Map<String, Json> attributes;
    if (const Kind& kind = KindOf(item); kind.hasKey) {
        const Field& key = kind.record->fields.front();
        // Going through JSON lets keys of different types, a String or the ResourceType enum, end
        // up in one map.
        attributes[String(key.member)] =
            Json::Parse(WriteJson(ValueOf(key, item), *key.type, JsonLayout::Compact));
    }
    return attributes;
}

bool EqualsParameters(const Item& a, const Item& b)
{
    if (!a || !b)
        throw std::invalid_argument("template");
    const Kind& kind = KindOf(a);
    if (&kind != &KindOf(b))
        return false;
    if (!kind.record)
        return a == b;
    // hasKey counts as 0 or 1 and so skips the key. Boosters x2 and x3 are equal here; Match is
    // what tells them apart.
    return std::ranges::all_of(kind.record->fields.subspan(kind.hasKey),
        [&](const Field& field) { return AreEqual(ValueOf(field, a), ValueOf(field, b), *field.type); });
}

size_t ItemHash::operator()(const Item& item) const
{
    // Items that Match get the same hash, as both go by the key. Those without a key hash to 0 and
    // are left for Match to tell apart, as are a booster and a chest with the same key.
    size_t hash = 0;
    for (const auto& [key, value] : GetAttributes(item))
        hash = hash * 31 + std::hash<std::string_view>()(value.Text());
    return hash;
}

std::string ItemDefinition::ToString() const
{
    return fmt::format("{} {}", Template.KindName(), Amount);
}

ItemDefinitionList ItemsHelper::MultiplyItems(const ItemDefinitionList& items, int32_t multiplier)
{
    return WithAmounts(items, [&](int64_t amount) { return amount * multiplier; });
}

ItemDefinitionList ItemsHelper::DivideItems(const ItemDefinitionList& items, int32_t divider)
{
    return WithAmounts(items, [&](int64_t amount) { return divider ? amount / divider : 0; });
}

ItemDefinitionList ItemsHelper::MergeItems(const ItemDefinitionList& items)
{
    auto merged = ItemDefinitionList::Empty();
    for (const ItemDefinition& item : items) {
        // Money 100, chest 1, money 50, chest 1 becomes money 150 and two chests: what stays apart
        // skips the search and gets its own entry.
        auto same = StaysApart(item.Template)
                        ? merged.end()
                        : std::ranges::find(merged, item.Template, &ItemDefinition::Template);
        if (same == merged.end())
            merged.push_back(item);
        else
            same->Amount += item.Amount;
    }
    return merged;
}

void ItemsHelper::AddItemsIfTemplateExist(ItemDefinitionList& items, const ItemDefinitionList& extra)
{
    auto has = [&](const Item& sought) {
        return std::ranges::any_of(
            items, [&](const ItemDefinition& item) { return Match(item.Template, sought); });
    };
    for (const ItemDefinition& item : extra) {
        ItemType type = GetItemType(item.Template);
        // Appended, not merged: a list with an income and an extra of 500 money gains a separate
        // entry. An extra chest that the list doesn't hold is left out.
        if (has(item.Template) || (type == ItemType::Money && has(IncomeItem())) ||
            (type == ItemType::Dice && has(DiceIncomeItem())))
            items.push_back(item);
    }
}

}
