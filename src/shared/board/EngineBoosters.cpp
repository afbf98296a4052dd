/*
 * Keeps the objects of the active engine boosters on the board and turns one into an outcome when
 * a player stands on it. InitState comes first, as it makes the state and the generator that the
 * other two use. PrepareState brings the saved states in line with the settings and fills up the
 * objects; ProcessStandOnCell takes an object away and fills up again. Objects are placed with a
 * generator of their own, rebuilt from its saved state.
 */
#include "shared/board/EngineBoosters.h"

#include "base/Find.h"
#include "shared/MakePresent.h"
#include "shared/board/BoardObjects.h"

namespace Shared::Board {

void EngineBoosters::InitState(BoardGame& game)
{
    // Seeded from the game's own seed, and just once: a saved state keeps its generator, so that
    // placing goes on from where it stood.
    if (game.State.Boosters.IsNull())
        game.State.Boosters.Edit().Random = RandomState{.Seed = game.State.Random->Seed};

    GameBoostersState& state = game.State.Boosters.Edit();
    MakePresent(state.Boosters);
    game.BoostersRandom = Random(state.Random);
}

// The settings of an active booster, or none.
static const Poly<EngineBoosterDto>* FindSettings(const BoardGame& game, const String& key)
{
    return FindFirst(game.Config.EngineBoosters,
        [&](const Poly<EngineBoosterDto>& booster) { return booster && booster->Key == key; });
}

static List<int32_t> FillBoosterObjects(BoardGame& game, GameBoosterState& state, int32_t currentCell)
{
    const Poly<EngineBoosterDto>* settings = FindSettings(game, state.BoosterKey);
    // A booster that has gone, or one without objects, adds nothing.
    const auto* booster = settings ? settings->As<EngineBoosterWithObjectsDto>() : nullptr;
    if (!booster)
        return {};
    return PlaceObjects(game, {.Cells = state.Cells,
                                  .Count = booster->ObjectsOnBoard,
                                  .Groups = booster->Groups,
                                  .CurrentCell = currentCell,
                                  .Random = game.BoostersRandom,
                                  .SavedRandom = &game.State.Boosters.Edit().Random});
}

OutputList EngineBoosters::PrepareState(BoardGame& game)
{
    List<GameBoosterState>& states = game.State.Boosters.Edit().Boosters;
    if (game.Config.EngineBoosters.empty()) {
        // The end is told once: after the clear below, the next call finds no states and stays
        // silent.
        if (states.empty())
            return {};
        states.clear();
        return {BoosterObjectsStateChangedOutput({}, {})};
    }

    // The end of one booster among others passes without an outcome.
    states.RemoveWhere([&](const GameBoosterState& state) { return !FindSettings(game, state.BoosterKey); });
    // A new state starts with an empty list; the loop further down lays its first objects.
    // Boosters without objects get no state.
    for (const Poly<EngineBoosterDto>& booster : game.Config.EngineBoosters) {
        if (booster.Is<EngineBoosterWithObjectsDto>() &&
            !FindBy(states, &GameBoosterState::BoosterKey, booster->Key))
            states.push_back({.Cells = List<int32_t>::Empty(), .BoosterKey = booster->Key});
    }

    OutputList outputs;
    for (GameBoosterState& state : states) {
        List<int32_t> added = FillBoosterObjects(game, state, game.State.Cell);
        if (!added.empty())
            outputs.Add(BoosterObjectsStateChangedOutput(state.BoosterKey, std::move(added)));
    }
    return outputs;
}

OutputList EngineBoosters::ProcessStandOnCell(BoardGame& game, int32_t cell)
{
    OutputList outputs;
    for (GameBoosterState& state : game.State.Boosters.Edit().Boosters) {
        const Poly<EngineBoosterDto>* settings = FindSettings(game, state.BoosterKey);
        if (!settings || !TakeObject(state.Cells, cell))
            continue;

        // Filled before the outcome is made, since the outcome carries the new cells. The cell
        // stood on is passed as the current one.
        List<int32_t> added = FillBoosterObjects(game, state, cell);
        if (const auto* unlimited = settings->As<EngineBoosterUnlimitedDicesDto>())
            outputs.Add(
                BoosterObjectUnlimitedDicesCollectOutput(cell, std::move(added), unlimited->Duration));
        else
            game.LogError("{0} isn't supported", settings->KindName());
    }
    return outputs;
}

std::string BoosterObjectsStateChangedOutput::ToString() const
{
    return Format("{0} {1} {2}", ClassName(), BoosterKey, Joined(CellsAdded));
}

std::string BoosterObjectCollectOutput::ToString() const
{
    return Format("{0} {1} {2}", ClassName(), Cell, Joined(CellsAdded));
}

std::string BoosterObjectUnlimitedDicesCollectOutput::ToString() const
{
    return Format("{0} {1}", BoosterObjectCollectOutput::ToString(), Duration);
}

}
