/*
 * Keeps spies on the board and pays income to a player who stands on one. InitState makes the
 * state and its cell list present. PrepareState then tops up the spies or clears them, and
 * ProcessStandOnCell takes one, refills at once and scales the reward by the star level of the
 * cell. The number of spies to place comes from the rules or settings in force, while the limit in
 * the state remembers the highest one granted and here decides only about clearing.
 */
#include "shared/board/SpyHunts.h"

#include "base/Find.h"
#include "shared/MakePresent.h"
#include "shared/board/BoardObjects.h"
#include "shared/board/TurnOutputs.h"

namespace Shared::Board {

// How many spies there shall be.
static int32_t GetLimit(const BoardGame& game)
{
    return GetLimit(game.SpyHuntRules, game.Config.SpyHunts->Limit);
}

// Rules may grant spies while the feature is off.
static List<int32_t> FillSpies(BoardGame& game, int32_t currentCell)
{
    if (game.Config.SpyHunts.IsNull())
        return {};
    return PlaceObjects(game, {.Cells = game.State.SpyHunts.Edit().Cells,
                                  .Count = GetLimit(game),
                                  .Groups = game.Config.SpyHunts->Groups,
                                  .CurrentCell = currentCell,
                                  .Random = game.Random,
                                  .Script = &GamePredefinedDto::SpyHuntPosition,
                                  .ScriptCounter = &GamePredefinedState::SpyHuntCount});
}

void SpyHunts::InitState(BoardGame& game)
{
    if (game.State.SpyHunts.IsNull())
        game.State.SpyHunts.Edit().Limit = GetLimit(game);

    MakePresent(game.State.SpyHunts.Edit().Cells);
}

// The limit in the state never falls.
void SpyHunts::SetRules(BoardGame& game, const List<SpyHuntRuleDto>& rules)
{
    if (rules.IsNull())
        return;
    game.SpyHuntRules = rules;
    if (!game.State.SpyHunts.IsNull())
        game.State.SpyHunts.Edit().Limit = std::max(game.State.SpyHunts->Limit, GetLimit(game));
}

// A player who never was granted spies loses those that lie about; others keep theirs until they are caught.
OutputList SpyHunts::PrepareState(BoardGame& game)
{
    SpyHuntsState& state = game.State.SpyHunts.Edit();
    // All three must hold: no spies granted now, none granted before, and some still lying there.
    // With a saved limit of 2 they stay even if the present limit is 0.
    if (GetLimit(game) == 0 && state.Limit == 0 && !state.Cells.empty()) {
        state.Cells.clear();
        // The empty list tells of the clearing. A top-up that adds nothing gives no output at all,
        // so the two can't be confused.
        return {SpyHuntStateChangedOutput({})};
    }
    List<int32_t> added = FillSpies(game, game.State.Cell);
    return added.empty() ? OutputList() : OutputList{SpyHuntStateChangedOutput(std::move(added))};
}

const SpyHuntStarsDto* SpyHunts::FindStars(const List<SpyHuntStarsDto>& ranges, int32_t level)
{
    // Both ends belong to a range, and the first match counts.
    const auto* found = FindFirst(ranges,
        [&](const SpyHuntStarsDto& range) { return range.StarsFrom <= level && level <= range.StarsTo; });
    // A level outside all ranges gets the first one: with 1 to 2 and 3 to 5, level 0 is treated as
    // 1 to 2. Null comes back only for an empty list.
    return found || ranges.empty() ? found : &ranges[0];
}

OutputList SpyHunts::ProcessStandOnCell(BoardGame& game, int32_t cell, int32_t multiplier)
{
    // The settings are tested first, so while the feature is off a spy is not taken from its cell.
    if (game.Config.SpyHunts.IsNull() || !TakeObject(game.State.SpyHunts.Edit().Cells, cell))
        return {};

    SpyHuntCollectOutput output(cell);
    // Comes after the removal, so that the spy just taken is missing from the count and can be
    // replaced.
    output.CellsAdded = FillSpies(game, cell);
    output.StarLevel = GetStarLevel(game.State, cell);
    if (const auto* stars = FindStars(game.Config.SpyHunts->Stars, output.StarLevel)) {
        // Dice and stars both scale the income: a throw of 10 dice with a reward multiplier of 3
        // asks for 30 times.
        output.Items = game.GetBoostedIncomeItems(multiplier * stars->RewardIncomeMultiplier);
        // The penalty is only reported in the output; nothing is deducted here.
        output.PenaltyMultiplier = stars->PenaltyIncomeMultiplier;
    }
    // Without ranges, or with a reward that comes out empty, the catch is still reported but no
    // items follow.
    if (output.Items.empty())
        return {std::move(output)};

    CellItemsOutput items(cell, output.Items, CellObjectType::SpyHunt);
    return {std::move(output), std::move(items)};
}

std::string SpyHuntStateChangedOutput::ToString() const
{
    return Format("{0} {1}", ClassName(), Joined(CellsAdded));
}

std::string SpyHuntCollectOutput::ToString() const
{
    return Format("{0} {1} {2} {3}, penalty: {4}", ClassName(), Cell, Joined(CellsAdded), Joined(Items),
        PenaltyMultiplier);
}

std::vector<BoardEventData> SpyHuntCollectOutput::GetEventData() const
{
    // Progress stays 1 and the multiplier applies, so a catch with a throw of 10 dice counts 10.
    return {{GameActionType::SpyHunt}};
}

}
