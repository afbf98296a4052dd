/*
 * Keeps shields lying on the board and hands them to a player who stands on one. InitState
 * prepares the state that the other steps work on. PrepareState and ProcessStandOnCell both top up
 * through FillShields, which works on the cell list in the state and returns just the cells added,
 * for the output. What the player holds is capped by the limit in the state, which SetRules raises
 * but never lowers; shields above it are paid as items.
 */
#include "shared/board/Shields.h"

#include "base/Text.h"
#include "shared/MakePresent.h"
#include "shared/board/BoardObjects.h"
#include "shared/board/TurnOutputs.h"

namespace Shared::Board {

// The most that the player can hold.
static int32_t GetLimit(const BoardGame& game)
{
    // The limit of the settings is only a fallback: with 5 there and rules of 3 and 4, the result
    // is 4.
    return GetLimit(game.ShieldRules, game.Config.Shields->Limit);
}

static List<int32_t> FillShields(BoardGame& game, int32_t currentCell)
{
    if (game.Config.Shields.IsNull())
        return {};
    return PlaceObjects(game, {.Cells = game.State.Shields.Edit().Cells,
                                  .Count = game.Config.Shields->ShieldsOnBoard,
                                  .Groups = game.Config.Shields->Groups,
                                  .CurrentCell = currentCell,
                                  .Random = game.Random,
                                  .Script = &GamePredefinedDto::ShieldPosition,
                                  .ScriptCounter = &GamePredefinedState::ShieldCount});
}

// A saved limit rises with the rules only. So there is none until the settings name one.
void Shields::InitState(BoardGame& game)
{
    if (game.Config.Shields.IsNull())
        return;
    if (game.State.Shields.IsNull())
        game.State.Shields.Edit().Limit = GetLimit(game);

    MakePresent(game.State.Shields.Edit().Cells);
}

void Shields::SetRules(BoardGame& game, const List<ShieldRuleDto>& rules)
{
    if (rules.IsNull())
        return;
    game.ShieldRules = rules;
    // Without a state the rules are only stored, and InitState takes the limit from them later.
    if (!game.State.Shields.IsNull())
        game.State.Shields.Edit().Limit = std::max(game.State.Shields->Limit, GetLimit(game));
}

OutputList Shields::PrepareState(BoardGame& game)
{
    List<int32_t> added = FillShields(game, game.State.Cell);
    return added.empty() ? OutputList() : OutputList{ShieldStateChangedOutput(std::move(added))};
}

OutputList Shields::ProcessStandOnCell(BoardGame& game, int32_t cell, int32_t multiplier)
{
    // The test for a missing state comes first, because Edit would create one, and InitState would
    // then take it for a saved one.
    if (game.State.Shields.IsNull() || !TakeObject(game.State.Shields.Edit().Cells, cell))
        return {};

    ShieldCollectOutput output(cell);
    output.CellsAdded = FillShields(game, cell);
    ShieldsState& state = game.State.Shields.Edit();
    // Holding 3 of at most 5, a throw of 5 dice overflows by 3: 2 shields are added, 3 are paid as
    // items and the player holds 5.
    int32_t overflow = state.Current + multiplier - state.Limit;
    output.ShieldsDropped = multiplier;
    output.ShieldsAdded = multiplier - std::max(overflow, 0);
    state.Current = std::min(state.Current + multiplier, state.Limit);
    if (overflow <= 0)
        return {std::move(output)};

    output.Items = ItemsHelper::MultiplyItems(game.Config.Shields->OverflowRewards, overflow);
    CellItemsOutput items(cell, output.Items, CellObjectType::Shield);
    return {std::move(output), std::move(items)};
}

std::string ShieldStateChangedOutput::ToString() const
{
    return Format("{0} {1}", ClassName(), Joined(CellsAdded));
}

std::string ShieldCollectOutput::ToString() const
{
    return Format("{0} {1} {2} {3} {4}", ClassName(), Cell, ShieldsAdded, Joined(CellsAdded), Joined(Items));
}

std::optional<int32_t> ShieldCollectOutput::ReadShieldsAdded(std::string_view text)
{
    std::vector<std::string> parts = Split(text, " ");
    // Relies on the order in ToString: class name, cell, then the shields added as the third part.
    // Both have to change together.
    bool isOne = parts.size() > 2 && parts[0] == ShortTypeName<ShieldCollectOutput>();
    return isOne ? ParseNumber<int32_t>(parts[2]) : std::nullopt;
}

std::vector<BoardEventData> ShieldCollectOutput::GetEventData() const
{
    // Counts the shields that overflowed too. The multiplier is already in that number, hence
    // `false`, or it would count twice.
    return {{GameActionType::CollectShields, ShieldsDropped, false}};
}

}
