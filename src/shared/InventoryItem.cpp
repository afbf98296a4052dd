/*
 * Converts between stored records and InventoryItem, and searches lists of held items. A table
 * with one row per supported kind holds the functions that read and write its record, and
 * conversions find their row there by item type. Counting and finding compare templates with
 * Match, so amount and expiry play no part in what fits.
 */
#include "shared/InventoryItem.h"

#include "base/Console.h"

namespace Shared {

namespace {

struct Kind {
    ItemType type;
    InventoryItem (*read)(const ItemDto& record);
    Poly<ItemDto> (*write)(const InventoryItem& item);
};

template <class Record> constexpr Kind KindOf(ItemType type)
{
    // Records without an Amount, such as chests, are read with the default of 1, and their amount
    // is not written back.
    constexpr bool isAmount = requires(Record record)
    {
        record.Amount;
    };
    return {type,
        [](const ItemDto& item) {
            // The cast holds because the row was chosen by the type of the record's own template.
            auto& record = static_cast<const Record&>(item);
            InventoryItem result{.Template = record.Template, .ExpiresAt = record.ExpiresAt};
            if constexpr (isAmount)
                result.Amount = record.Amount;
            return result;
        },
        [](const InventoryItem& item) -> Poly<ItemDto> {
            Record record;
            record.ExpiresAt = item.ExpiresAt;
            record.Template = *item.Template.As<decltype(record.Template)>();
            if constexpr (isAmount)
                record.Amount = item.Amount;
            return record;
        }};
}

// Skins have no row, so Of gives none for them, although they have a record type.
constexpr Kind kinds[] = {
    KindOf<MoneyItemDto>(ItemType::Money),
    KindOf<EventResourceItemDto>(ItemType::EventResource),
    KindOf<BoosterItemDto>(ItemType::Booster),
    KindOf<CardPackItemDto>(ItemType::CardPack),
    KindOf<ChestItemDto>(ItemType::Chest),
    KindOf<FortuneWheelItemDto>(ItemType::FortuneWheel),
    KindOf<FreeUpgradeItemDto>(ItemType::FreeUpgrade),
};

const Kind* FindKind(const Item& item)
{
    ItemType type = GetItemType(item);
    auto kind = std::ranges::find(kinds, type, &Kind::type);
    if (kind != std::end(kinds))
        return kind;
    Console::Warn(fmt::format("Item type {} not supported", NameOf(type)), "inventory");
    return nullptr;
}

}

std::optional<InventoryItem> InventoryItem::Of(const Poly<ItemDto>& record)
{
    const Kind* kind = FindKind(AsTemplate(record));
    return kind ? std::optional(kind->read(*record)) : std::nullopt;
}

std::optional<InventoryItem> InventoryItem::Of(const Item& item, int64_t amount)
{
    return FindKind(item) ? std::optional(InventoryItem{item, amount}) : std::nullopt;
}

Poly<ItemDto> InventoryItem::ToRecord() const
{
    // Needs a template whose type has a row, since a failed lookup gives null; items made by Of
    // meet this.
    return FindKind(Template)->write(*this);
}

bool IsConsumable(const Item& item)
{
    return item.Is<ConsumableItemTemplate>();
}

bool IsStandalone(const Item& item)
{
    return item.Is<StandaloneItemTemplate>();
}

InventoryItems::const_iterator FindItem(const InventoryItems& items, const Item& item)
{
    return std::ranges::find_if(items, [&](const auto& held) { return Match(held->Template, item); });
}

int64_t CountItems(const InventoryItems& items, const Item& item)
{
    if (!item.Is<InventoryItemTemplate>())
        throw std::invalid_argument(fmt::format("Item template {} is not inventory item", item.KindName()));
    int64_t count = 0;
    for (const auto& held : items) {
        if (Match(held->Template, item)) {
            count += held->Amount;
            // A consumable has its whole amount in one entry, so the first match settles it.
            // Standalone items are added up: three chests with the same key, 1 each, count 3.
            if (IsConsumable(item))
                break;
        }
    }
    return count;
}

}
