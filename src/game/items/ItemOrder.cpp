/*
 * Sorts items by their type and splits stacks of card packs into single packs.
 */
#include "game/items/ItemOrder.h"

namespace Game {

// What nobody sorts comes before all others.
static int32_t GetPriority(const ItemDefinition& item)
{
    // Incomes rank with what they are paid as, so a list can be sorted before or after they are
    // converted.
    switch (GetItemType(item.Template)) {
    case ItemType::Money:
    case ItemType::Income:
        return 1;
    case ItemType::Dice:
    case ItemType::DiceIncome:
        return 2;
    case ItemType::EventResource:
        return 3;
    case ItemType::Booster:
        return 4;
    case ItemType::CardPack:
        return 5;
    case ItemType::Chest:
        return 6;
    default:
        return 0;
    }
}

void SortItemsByPriority(ItemDefinitionList& items)
{
    // The sort is stable: items of equal rank keep their order.
    std::ranges::stable_sort(items, {}, &GetPriority);
}

ItemDefinitionList ExtractCardPacks(const ItemDefinitionList& items)
{
    auto result = ItemDefinitionList::Empty();
    for (const ItemDefinition& item : items) {
        // A pack with amount 3 becomes three entries of 1 in its place. Amounts of 1 or less pass
        // unchanged.
        if (item.Amount > 1 && GetItemType(item.Template) == ItemType::CardPack)
            result.insert(result.end(), item.Amount, ItemDefinition(item.Template, 1));
        else
            result.push_back(item);
    }
    return result;
}

}
