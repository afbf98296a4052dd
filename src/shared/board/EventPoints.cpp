/*
 * Lays the points of a running event on the board and pays them out, along with points for certain
 * games played during the move. InitState must run first. PrepareState follows the settings: it
 * clears the board when the event ends or another one begins, and fills it up while one runs.
 * ProcessStandOnCell pays for the object on the cell and for the extra sources. The outcomes also
 * carry the state of the generator that places the points.
 */
#include "shared/board/EventPoints.h"

#include "shared/MakePresent.h"
#include "shared/board/BoardObjects.h"
#include "shared/board/NotImplementedException.h"
#include "shared/board/cells/DarkScamCell.h"

namespace Shared::Board {

void EventPoints::InitState(BoardGame& game)
{
    // Points are placed with a generator apart from the one that throws the dice, though it starts
    // from the same seed.
    if (game.State.EventPoints.IsNull())
        game.State.EventPoints.Edit().Random = RandomState{.Seed = game.State.Random->Seed};

    EventPointsState& state = game.State.EventPoints.Edit();
    MakePresent(state.Cells);
    game.EventPointsRandom = Random(state.Random);
}

static List<int32_t> FillEventPoints(BoardGame& game, int32_t currentCell)
{
    EventPointsState& state = game.State.EventPoints.Edit();
    return PlaceObjects(game, {.Cells = state.Cells,
                                  .Count = game.Config.EventPoints->ObjectsOnBoard,
                                  .Groups = game.Config.EventPoints->Groups,
                                  .CurrentCell = currentCell,
                                  .Random = game.EventPointsRandom,
                                  .SavedRandom = &state.Random});
}

OutputList EventPoints::PrepareState(BoardGame& game)
{
    EventPointsState& state = game.State.EventPoints.Edit();
    if (game.Config.EventPoints.IsNull()) {
        // With the cells cleared, further calls end here, so the end of the event is told once.
        if (state.Cells.empty())
            return {};
        state.RootKey = nullptr;
        state.Cells.clear();
        return {EventPointsStateChangedOutput({}, state.Random)};
    }

    const String& rootKey = game.Config.EventPoints->EventRootKey;
    // Points of an earlier event must not be collected for this one, so a new key empties the
    // board before it is filled.
    if (state.RootKey != rootKey) {
        state.RootKey = rootKey;
        state.Cells.clear();
    }
    List<int32_t> added = FillEventPoints(game, game.State.Cell);
    if (added.empty())
        return {};
    return {EventPointsStateChangedOutput(std::move(added), state.Random)};
}

static bool HasSourceOutput(EventPointSourceType source, const OutputList& move)
{
    switch (source) {
    case EventPointSourceType::ShutDown:
        return move.Has<DarkScamShutDownOutput>();
    case EventPointSourceType::BankHeist:
        return move.Has<DarkScamBankHeistOutput>();
    }
    throw NotImplementedException(NameOf(source));
}

OutputList EventPoints::ProcessStandOnCell(
    BoardGame& game, int32_t cell, int32_t multiplier, const OutputList& move)
{
    if (game.Config.EventPoints.IsNull())
        return {};

    OutputList outputs;
    EventPointsState& state = game.State.EventPoints.Edit();
    if (TakeObject(state.Cells, cell)) {
        EventPointsCollectOutput output(cell);
        // With a multiplier of 5 and 2 points for an object, 10 are paid.
        output.Points = multiplier * game.Config.EventPoints->ObjectPoints;
        output.CellsAdded = FillEventPoints(game, cell);
        // Set after the fill, which may move the generator on.
        output.Random = state.Random;
        outputs.Add(std::move(output));
    }
    // These pay whether or not an object lay on the cell, with one outcome for each listed source,
    // however many matching results the move has.
    for (const EventPointsAdditionalSourceDto& source : game.Config.EventPoints->AdditionalSources) {
        if (!HasSourceOutput(source.Source, move))
            continue;
        EventPointsCollectOutput output(cell);
        output.Points = multiplier * source.Points;
        output.Source = source.Source;
        output.Random = state.Random;
        outputs.Add(std::move(output));
    }
    return outputs;
}

// Writes where the generator stands, or two empty places.
static std::string Position(const Nested<RandomState>& random)
{
    return random ? Format("{0} {1}", random->Iteration, random->SubIteration) : " ";
}

std::string EventPointsStateChangedOutput::ToString() const
{
    return Format("{0} {1}, random: {2}", ClassName(), Joined(CellsAdded), Position(Random));
}

std::string EventPointsCollectOutput::ToString() const
{
    return Format("{0} {1} {2} {3} {4}, random: {5}", ClassName(), Cell, Points, Joined(CellsAdded), Source,
        Position(Random));
}

}
