/*
 * Settles moves on a police cell, whose reward grows while the player passes by. The growing
 * multiplier lives in the game's state, where EditPoliceCellState finds or makes it. A pass raises
 * it up to a limit; a stand computes reward and fine from it, lets TryEscape decide between the
 * two and sets it back to the default.
 */
#include "shared/board/cells/PoliceCell.h"

namespace Shared::Board {

// States are told apart by type and cell index, so two police cells on a board keep separate
// multipliers. A new one starts from the default in the settings.
PoliceCellState& EditPoliceCellState(BoardGame& game, const PoliceCellDto& cell, int32_t index)
{
    for (Poly<CellState>& state : game.State.CellStates) {
        if (state.Is<PoliceCellState>() && state->Cell == index)
            return *state.Edit<PoliceCellState>();
    }
    PoliceCellState state;
    state.Cell = index;
    state.CellMultiplier = cell.CellMultiplierDefault;
    return *game.State.CellStates.emplace_back(state).Edit<PoliceCellState>();
}

// Throws until the player gets away. With a booster any throw will do.
static bool TryEscape(
    BoardGame& game, const PoliceCellDto& cell, PlayStrategyType playStrategy, PoliceOutput& output)
{
    const auto* script =
        game.NextPredefined(&GamePredefinedDto::PoliceResult, &GamePredefinedState::PoliceCount);
    // Without throws the loop is skipped and the player pays the fine, booster or not.
    for (int32_t i = 0; i < output.ThrowsCount; ++i) {
        bool isWon;
        // A script may be shorter than the throws or have gaps. Such a throw is decided as if
        // there were no script.
        if (script && i < script->Count() && (*script)[i]) {
            isWon = *(*script)[i];
            output.Predefined = true;
        } else if (playStrategy == PlayStrategyType::IncreaseDices) {
            isWon = true;
        } else {
            // The two values are weights and needn't add up to 100: with 1 and 3, a draw of 0 gets
            // away and the others fail.
            isWon =
                game.Random.Next(0, cell.SuccessProbability + cell.FineProbability) < cell.SuccessProbability;
        }
        output.Result[i] = isWon;
        // A booster ends the loop after the first throw even when that failed, and its entry in
        // Result then stays false.
        if (isWon || output.HasBooster)
            return true;
    }
    return false;
}

OutputList ProcessMove(BoardGame& game, const PoliceCellDto& cell, const CellMove& move)
{
    PoliceCellState& state = EditPoliceCellState(game, cell, move.Cell);
    if (!move.IsStand) {
        // With a default of 1 and a maximum of 3, two passes raise the multiplier to 3 and a
        // further one gives no output.
        if (state.CellMultiplier >= cell.CellMultiplierMax)
            return {};
        ++state.CellMultiplier;
        return {PoliceStateChangedOutput(move.Cell, state.CellMultiplier, cell.CellMultiplierMax)};
    }

    PoliceOutput output(move.Cell);
    // Uses the multiplier collected so far, so it must come before the reset below. At 3 and a
    // throw multiplier of 2 the items count six times.
    output.RewardItems = game.ResolveBoostedIncomeItems(
        ItemsHelper::MultiplyItems(cell.Items, state.CellMultiplier * move.Multiplier));
    // The fine depends neither on the throw nor on the passes before it.
    output.FineItems = game.GetIncomeItems(cell.FineMultiplier);
    // A negative count becomes 0, as it is also the size of Result.
    output.ThrowsCount = std::max(cell.ThrowsCount, 0);
    output.Result = List<bool>::OfSize(output.ThrowsCount);
    output.HasBooster = FindBooster<PoliceEscapeBooster>(game.Config.ActiveBoosters);
    bool isFree = TryEscape(game, cell, move.PlayStrategyType, output);
    CellItemsOutput items(move.Cell, isFree ? output.RewardItems : output.FineItems);

    // The reset happens after an escape and after an arrest alike.
    state.CellMultiplier = cell.CellMultiplierDefault;
    return {std::move(output), std::move(items),
        PoliceStateChangedOutput(move.Cell, state.CellMultiplier, cell.CellMultiplierMax)};
}

std::string PoliceOutput::ToString() const
{
    return Format("{0} {1} {2} {3} {4}, {5}, {6}, {7}", ClassName(), Cell, Predefined, HasBooster,
        ThrowsCount, Joined(Result), Joined(RewardItems), Joined(FineItems));
}

// A booster's escape counts as an arrest where the throw itself failed; the services count the same.
std::vector<BoardEventData> PoliceOutput::GetEventData() const
{
    return {{GameActionType::CellPolice},
        {Result.Contains(true) ? GameActionType::PoliceEscape : GameActionType::PoliceArrest}};
}

std::string PoliceStateChangedOutput::ToString() const
{
    return Format("{0} {1} {2} {3}", ClassName(), Cell, CellMultiplier, CellMultiplierMax);
}

}
