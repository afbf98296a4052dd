#pragma once

#include "base/Poly.h"

namespace Shared {

ENUM(ItemType,
    (Resource, 0),
    (Card, 1),
    (Money, 2),
    (CardPack, 3),
    (FreeUpgrade, 5),
    (FortuneWheel, 7),
    (Booster, 10),
    (Chest, 20),
    (EventContainer, 30),
    (EventResource, 31),
    (Empty, 500),
    (Dice, 1000),
    (Income, 1001),
    (Skin, 1002),
    (DiceIncome, 1003),
    (Client, 10000));

ENUM(ResourceType, (None, 0), (HardCurrency, 1), (SoftCurrency, 2));

// What kind of item it is. Items that are kept count as amounts (consumable) or one by one (standalone);
// convertible ones turn into others as soon as they are received.
RECORD(ItemTemplate, Record);
RECORD(InventoryItemTemplate, ItemTemplate);
RECORD(ConsumableItemTemplate, InventoryItemTemplate);
RECORD(StandaloneItemTemplate, InventoryItemTemplate);
RECORD(ConvertibleItemTemplate, ItemTemplate);

RECORD(ResourceItemTemplate, ConsumableItemTemplate, (Shared::ResourceType) ResourceType);
RECORD(MoneyItemTemplate, ConsumableItemTemplate);
RECORD(EventResourceItemTemplate, ConsumableItemTemplate, (String) ResourceKey);
RECORD(FreeUpgradeItemTemplate, StandaloneItemTemplate);
RECORD(FortuneWheelItemTemplate, StandaloneItemTemplate);
RECORD(BoosterItemTemplate, StandaloneItemTemplate, (String) BoosterKey);
RECORD(ChestItemTemplate, StandaloneItemTemplate, (String) ChestKey);
RECORD(SkinItemTemplate, StandaloneItemTemplate, (String) SkinKey);
RECORD(EmptyItemTemplate, ConvertibleItemTemplate);
RECORD(DiceItemTemplate, ConvertibleItemTemplate);
RECORD(IncomeItemTemplate, ConvertibleItemTemplate, (String) IncomeKey);
RECORD(DiceIncomeItemTemplate, ConvertibleItemTemplate);
RECORD(EventContainerItemTemplate, ConvertibleItemTemplate, (String) ContainerKey);

struct CardPackItemTemplate : StandaloneItemTemplate {
    String PackRootKey;
    std::optional<bool> IsPaidPack;

    FIELDS(StandaloneItemTemplate, FIELD(PackRootKey), FIELD(IsPaidPack, "IsPaidPack", leftOutWhenNull))
};

KINDS(ItemTemplate, ResourceItemTemplate, MoneyItemTemplate, EventResourceItemTemplate, CardPackItemTemplate,
    FreeUpgradeItemTemplate, FortuneWheelItemTemplate, BoosterItemTemplate, ChestItemTemplate,
    SkinItemTemplate, EmptyItemTemplate, DiceItemTemplate, IncomeItemTemplate, DiceIncomeItemTemplate,
    EventContainerItemTemplate);

// A template as definitions hold it: shared, never changed.
using Item = Poly<ItemTemplate>;

const Item& MoneyItem();
const Item& DiceItem();
const Item& IncomeItem();
const Item& DiceIncomeItem();

// Kinds that only the game itself has are of type `Client`.
ItemType GetItemType(const Item& item);

// Whether the two are the same item: of one type, and with the same key where the type has one. An income's
// key and a card pack's price only qualify it.
bool Match(const Item& a, const Item& b);

// Boosters, chests, card packs and free upgrades are never summed up in one entry of a list.
bool StaysApart(const Item& item);

// What tells the items of one type apart, by name: {"BoosterKey": "x2"}. The rules need no more than `Match`;
// these are for tools that list items or look them up:
//
//     std::unordered_map<Item, int64_t, ItemHash, ItemMatch> amounts;
Map<String, Json> GetAttributes(const Item& item);

// Whether two items of one type are also qualified in the same way. Throws if one is missing.
bool EqualsParameters(const Item& a, const Item& b);

struct ItemHash {
    size_t operator()(const Item& item) const;
};
struct ItemMatch {
    bool operator()(const Item& a, const Item& b) const { return Match(a, b); }
};

// An amount of an item: a reward, a price, a cost.
struct ItemDefinition : Record {
    ItemDefinition() = default;
    ItemDefinition(Item item, int64_t amount) : Template(std::move(item)), Amount(amount) {}

    Item Template;
    int64_t Amount = 0;

    std::string ToString() const; // "MoneyItemTemplate 150"
    Map<String, Json> GetAttributes() const { return Shared::GetAttributes(Template); }

    FIELDS(Record, FIELD(Template), FIELD(Amount))
};

using ItemDefinitionList = List<ItemDefinition>;

// Operations on lists of rewards and prices. All keep the order.
namespace ItemsHelper {

ItemDefinitionList MultiplyItems(const ItemDefinitionList& items, int32_t multiplier);

// Cut toward zero; dividing by 0 leaves nothing of the amounts.
ItemDefinitionList DivideItems(const ItemDefinitionList& items, int32_t divider);

// Makes one entry of all for the same item, but for those that stay apart.
ItemDefinitionList MergeItems(const ItemDefinitionList& items);

// Adds those extra items whose kind `items` already hold. Income stands for money, dice income for dice.
void AddItemsIfTemplateExist(ItemDefinitionList& items, const ItemDefinitionList& extra);

}

}
