/*
 * Plays the slot machine when the token stops on its cell: SpinSlots fills the row, GetReward
 * compares it with the reward table, and ProcessMove reports the row and then the items. The
 * events are worked out later from the stored row alone.
 */
#include "shared/board/cells/CasinoCell.h"

#include "base/Console.h"

namespace Shared::Board {

// A script fills the slots from the left and may be shorter than the row: with three slots and two
// scripted kinds, the third follows the strategy or is drawn. Only a drawn slot moves the main
// generator.
static List<ItemType> SpinSlots(
    BoardGame& game, const CasinoCellDto& cell, PlayStrategyType playStrategy, bool& predefined)
{
    const List<ItemType>* script =
        game.NextPredefined(&GamePredefinedDto::CasinoResult, &GamePredefinedState::CasinoCount);
    List<ItemType> result;
    for (int32_t i = 0; i < cell.SlotsCount; ++i) {
        if (script && i < script->Count()) {
            predefined = true;
            result.push_back((*script)[i]);
        } else if (playStrategy == PlayStrategyType::IncreaseDices) {
            result.push_back(ItemType::Dice);
        } else {
            result.push_back(cell.ItemTemplates[game.Random.Next(0, cell.ItemTemplates.Count())]);
        }
    }
    return result;
}

// A kind that no slot shows wins nothing, not even where none of it is asked for.
static bool IsWon(const CasinoCellRewardDto& reward, const List<ItemType>& result)
{
    // Counts must match exactly, so three dice don't win a reward for two. A reward without
    // conditions is won by any row.
    return std::ranges::all_of(reward.ResultTemplates, [&](const CasinoCellResultTemplateDto& condition) {
        auto count = std::ranges::count(result, condition.Template);
        return count > 0 && count == condition.Count;
    });
}

// The last reward that is won counts; one without items leaves those of an earlier one.
static ItemDefinitionList GetReward(
    const BoardGame& game, const CasinoCellDto& cell, const List<ItemType>& result, int32_t multiplier)
{
    int32_t incomeMultiplier = 0;
    const ItemDefinitionList* rewardItems = nullptr;
    for (const CasinoCellRewardDto& reward : cell.Rewards) {
        if (!IsWon(reward, result))
            continue;
        // Income and items can come from different rewards. If the first one won has items and
        // income 5, and a later one has income 10 and no items, a multiplier of 3 pays 30 times
        // the income and three times the first one's items.
        incomeMultiplier = reward.IncomeMultiplier;
        if (!reward.Items.IsNull())
            rewardItems = &reward.Items;
    }

    ItemDefinitionList items;
    if (incomeMultiplier != 0)
        items = game.GetBoostedIncomeItems(multiplier * incomeMultiplier);
    if (rewardItems)
        items.Append(ItemsHelper::MultiplyItems(*rewardItems, multiplier));
    // Rule items are passed on even when the row wins nothing.
    return game.GetPayout(std::move(items),
        GetRuleItems<CellIncomeRuleDto>(game.CellRules, CellType::Casino, cell.Key, multiplier));
}

OutputList ProcessMove(BoardGame& game, const CasinoCellDto& cell, const CellMove& move)
{
    if (!move.IsStand)
        return {};

    CasinoOutput output(move.Cell);
    output.Result = SpinSlots(game, cell, move.PlayStrategyType, output.Predefined);
    output.Items = GetReward(game, cell, output.Result, move.Multiplier);
    CellItemsOutput items(move.Cell, output.Items);
    return {std::move(output), std::move(items)};
}

std::string CasinoOutput::ToString() const
{
    return Format("{0} {1} {2} {3}, {4}", ClassName(), Cell, Predefined, Joined(Result), Joined(Items));
}

std::vector<BoardEventData> CasinoOutput::GetEventData() const
{
    std::vector<BoardEventData> events{{GameActionType::CellCasino}};
    auto dice = std::ranges::count(Result, ItemType::Dice);
    auto money = std::ranges::count(Result, ItemType::Money);
    if (std::max(dice, money) > 3) {
        Console::Error(Format("No mission counts a casino row of {0}", Joined(Result)), "board");
        return events;
    }
    // The events for one, two and three of a kind must have consecutive values. Dice, dice, money
    // gives CasinoDice1 + 1 and CasinoCash1.
    if (dice > 0)
        events.push_back({GameActionType(int32_t(GameActionType::CasinoDice1) + dice - 1)});
    if (money > 0)
        events.push_back({GameActionType(int32_t(GameActionType::CasinoCash1) + money - 1)});
    // Three of any other kind is no jackpot here, whatever the reward table pays for it.
    if (std::max(dice, money) == 3)
        events.push_back({GameActionType::CasinoJackpot});
    return events;
}

}
