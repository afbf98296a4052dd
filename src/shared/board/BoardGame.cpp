/*
 * Finds places on the loop and turns income into money. An income item's amount is a multiplier,
 * not a sum; Resolve replaces such items with what the given function pays for it and passes the
 * others through.
 */
#include "shared/board/BoardGame.h"

#include "base/Numbers.h"
#include "shared/Numbers.h"

namespace Shared::Board {

int32_t BoardGame::Wrap(int32_t cell) const
{
    int32_t count = Config.Cells.Count();
    // The remainder keeps the sign of `cell`: on 40 cells, -3 gives -3 and then 37, while 43 gives
    // 3. There must be at least one cell.
    int32_t rest = cell % count;
    return rest < 0 ? rest + count : rest;
}

ItemDefinitionList BoardGame::GetIncomeItems(int32_t multiplier) const
{
    if (Config.Income.IsNull())
        return {};
    return {GetMoneyIncomeItem(*Config.Income, State.CityIndex, multiplier)};
}

ItemDefinitionList BoardGame::GetBoostedIncomeItems(int32_t multiplier) const
{
    const auto* booster = FindBooster<BoardMoneyBooster>(Config.ActiveBoosters);
    double factor = booster ? booster->Multiplier : 1;
    // Rounded first, as Truncate alone would cut the fraction off; a product beyond 32 bits stops
    // at the nearest end.
    return GetIncomeItems(Truncate<int32_t>(RoundToEven(factor * multiplier)));
}

// `getIncome` turns an income's amount into money.
template <class GetIncome>
static ItemDefinitionList Resolve(const ItemDefinitionList& items, GetIncome getIncome)
{
    ItemDefinitionList resolved;
    resolved.reserve(items.size());
    for (const ItemDefinition& item : items) {
        if (GetItemType(item.Template) == ItemType::Income)
            resolved.Append(getIncome(static_cast<int32_t>(item.Amount)));
        else
            resolved.push_back(item);
    }
    return resolved;
}

ItemDefinitionList BoardGame::ResolveIncomeItems(const ItemDefinitionList& items) const
{
    return Resolve(items, [this](int32_t multiplier) { return GetIncomeItems(multiplier); });
}

ItemDefinitionList BoardGame::ResolveBoostedIncomeItems(const ItemDefinitionList& items) const
{
    return Resolve(items, [this](int32_t multiplier) { return GetBoostedIncomeItems(multiplier); });
}

ItemDefinitionList BoardGame::GetPayout(ItemDefinitionList items, const ItemDefinitionList& ruleItems) const
{
    // Rule items join before the resolving, so that their income is boosted too. Merging comes
    // last because several income items can each have turned into money.
    ItemsHelper::AddItemsIfTemplateExist(items, ruleItems);
    return ItemsHelper::MergeItems(ResolveBoostedIncomeItems(items));
}

}
