/*
 * Settles moves on the cells whose whole effect is a payment. Start, business and community chest
 * take their amount from GetCellPayout, which combines boosted income with the rules for that
 * cell, while a bribe goes around it. The GetItems overloads work out an amount without making a
 * move, and ProcessMove uses the same ones, so both give equal sums.
 */
#include "shared/board/cells/PayingCells.h"

namespace Shared::Board {

// The cell's multiplier and the throw's are multiplied for the income: 5 and 3 ask for 15. The
// rules get the throw's multiplier by itself.
static ItemDefinitionList GetCellPayout(
    const BoardGame& game, CellType type, const String& cellKey, int32_t incomeMultiplier, int32_t multiplier)
{
    return game.GetPayout(game.GetBoostedIncomeItems(multiplier * incomeMultiplier),
        GetRuleItems<CellIncomeRuleDto>(game.CellRules, type, cellKey, multiplier));
}

// The start pays whoever passes it, too.

ItemDefinitionList GetItems(const BoardGame& game, const StartCellDto& cell, int32_t multiplier)
{
    return GetCellPayout(game, CellType::Start, cell.Key, cell.IncomeMultiplier, multiplier);
}

OutputList ProcessMove(BoardGame& game, const StartCellDto& cell, const CellMove& move)
{
    // A pass ends with the payment alone. A stand adds StartOutput behind it, and that is what
    // raises the CellStart event.
    OutputList outputs{CellItemsOutput(move.Cell, GetItems(game, cell, move.Multiplier))};
    if (move.IsStand)
        outputs.Add(StartOutput(move.Cell));
    return outputs;
}

std::vector<BoardEventData> StartOutput::GetEventData() const
{
    return {{GameActionType::CellStart}};
}

// Business

ItemDefinitionList GetItems(const BoardGame& game, const BusinessCellDto& cell, int32_t multiplier)
{
    return GetCellPayout(game, CellType::Business, cell.Key, cell.IncomeMultiplier, multiplier);
}

OutputList ProcessMove(BoardGame& game, const BusinessCellDto& cell, const CellMove& move)
{
    if (!move.IsStand)
        return {};

    // The cell's own output goes ahead of the items it pays, the other way round from the start.
    return {BusinessOutput(move.Cell), CellItemsOutput(move.Cell, GetItems(game, cell, move.Multiplier))};
}

std::vector<BoardEventData> BusinessOutput::GetEventData() const
{
    return {{GameActionType::CellBusiness}};
}

// A bribe is the same for every throw: neither its multiplier nor a booster nor a rule changes it.

ItemDefinitionList GetItems(const BoardGame& game, const BribeCellDto& cell)
{
    // Skipping GetCellPayout is what keeps boosters and rules out of the sum.
    return ItemsHelper::MergeItems(game.GetIncomeItems(cell.BribeMultiplier));
}

OutputList ProcessMove(BoardGame& game, const BribeCellDto& cell, const CellMove& move)
{
    if (!move.IsStand)
        return {};

    return {BribeOutput(move.Cell), CellItemsOutput(move.Cell, GetItems(game, cell))};
}

std::vector<BoardEventData> BribeOutput::GetEventData() const
{
    return {{GameActionType::CellBribe}};
}

// Community chest

OutputList ProcessMove(BoardGame& game, const CommunityChestCellDto& cell, const CellMove& move)
{
    if (!move.IsStand)
        return {};

    CommunityChestOutput output(move.Cell);
    // The items stay inside this output and no CellItemsOutput is made, since they go into the
    // chest and not straight to the player.
    output.Items =
        GetCellPayout(game, CellType::CommunityChest, cell.Key, cell.IncomeMultiplier, move.Multiplier);
    // The count follows the throw: a multiplier of 3 counts as three debits in one stand.
    output.DebitCount = move.Multiplier;
    return {std::move(output)};
}

std::string CommunityChestOutput::ToString() const
{
    return Format("{0} {1} {2} {3}", ClassName(), Cell, DebitCount, Joined(Items));
}

std::vector<BoardEventData> CommunityChestOutput::GetEventData() const
{
    return {{GameActionType::CellCommunityChest}};
}

}
