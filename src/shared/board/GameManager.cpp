/*
 * Plays the board game: it takes a configuration and a saved state, and each throw changes the
 * state and returns what happened as an ordered list of outputs. Init has to come before Play.
 * Play puts missing objects on the board, throws the cubes, walks cell by cell, settles what lies
 * on the last cell and then follows laws that relocate. All steps share `_game` and its random
 * generator, whose position goes back into the state at the end of a preparation or throw. City
 * upgrades come in through the event bus instead, and their outputs go to the external processor.
 */
#include "shared/board/GameManager.h"

#include "shared/MakePresent.h"
#include "shared/board/BoardObjects.h"
#include "shared/board/Cubes.h"
#include "shared/board/EngineBoosters.h"
#include "shared/board/EventPoints.h"
#include "shared/board/NotImplementedException.h"
#include "shared/board/Stars.h"
#include "shared/board/cells/Cells.h"
#include "shared/board/cells/LawCell.h"
#include "shared/board/cells/PoliceCell.h"

#include <numeric>

namespace Shared::Board {

static void Check(const GameConfig& config)
{
    if (config.Cells.empty())
        throw std::invalid_argument("The board has no cells");
    std::ranges::for_each(config.Cells, &GetCellType); // throws for one that is missing
    const auto& dice = config.Cubes.Values;
    if (dice.empty() || std::ranges::any_of(dice, [](const List<int32_t>& faces) { return faces.empty(); }))
        throw std::invalid_argument("The board has no dice, or one of them has no faces");
    // Missing stars or shields are only logged, while a board without cells or dice is refused.
    if (config.Stars.IsNull())
        Console::Error("The board has no settings for stars and goes without", "board");
    if (config.Shields.IsNull())
        Console::Error("The board has no settings for shields and goes without", "board");
}

void GameManager::Init(GameConfig config, BoardState state)
{
    // Must come before the moves: it may throw, and nothing of the running game may have been
    // replaced by then.
    Check(config);
    _game.Config = std::move(config);
    _game.State = std::move(state);

    // Continues from the saved position. Where none was saved, the new generator's own position is
    // stored, because Play reads it from the state before it throws.
    _game.Random = Random(_game.State.Random);
    if (_game.State.Random.IsNull())
        _game.State.Random = _game.Random.GetState();
    _game.State.Predefined.Edit();
    // The saved cell may lie beyond the end of a board that has become shorter, and the moves use
    // it as an index.
    _game.State.Cell = _game.Wrap(_game.State.Cell);

    Stars::InitState(_game);
    Shields::InitState(_game);
    SpyHunts::InitState(_game);
    EventPoints::InitState(_game);
    EngineBoosters::InitState(_game);

    MakePresent(_game.State.CellStates);
    for (int32_t i = 0; i < _game.Config.Cells.Count(); ++i) {
        const Poly<CellDto>& cell = _game.Config.Cells[i];
        if (GetCellType(cell) == CellType::Police)
            EditPoliceCellState(_game, *cell.As<PoliceCellDto>(), i);
    }
}

void GameManager::Deinit()
{
    if (_eventBus)
        _eventBus->CITY_UPGRADE.Remove(this, &GameManager::OnCityUpgrade);
    _eventBus = nullptr;
}

void GameManager::SetEventBus(ClientEventBus& bus)
{
    // Leaves the former bus first. Otherwise setting a bus twice would handle one upgrade twice.
    Deinit();
    _eventBus = &bus;
    bus.CITY_UPGRADE.Add(this, &GameManager::OnCityUpgrade);
}

void GameManager::SetCellRules(const List<Poly<CellRuleDto>>& rules)
{
    if (!rules.IsNull())
        _game.CellRules = rules;
}

void GameManager::OnCityUpgrade(const CityUpgradeEvent& event)
{
    if (!event.IsNewUpgrade)
        return;
    OutputList outputs = Stars::AddStar(_game);
    if (outputs.empty())
        return;

    // The position is stored before the processor runs, so that a state read from there already
    // fits the outputs.
    _game.State.Random.Edit() = _game.Random.GetState();
    LogOutputs(outputs);
    if (_outputProcessor)
        _outputProcessor->ProcessOutputs(outputs);
}

static OutputList Prepare(BoardGame& game, PrepareLogicType type)
{
    switch (type) {
    case PrepareLogicType::Shields:
        return Shields::PrepareState(game);
    case PrepareLogicType::SpyHunt:
        return SpyHunts::PrepareState(game);
    case PrepareLogicType::EventPoints:
        return EventPoints::PrepareState(game);
    case PrepareLogicType::Booster:
        return EngineBoosters::PrepareState(game);
    }
    // Reached only by a value that the switch doesn't list.
    throw NotImplementedException(NameOf(type));
}

OutputList GameManager::PrepareState(const List<PrepareLogicType>& prepareOrder, bool debugMode)
{
    static constexpr PrepareLogicType usualOrder[] = {PrepareLogicType::Shields, PrepareLogicType::SpyHunt,
        PrepareLogicType::EventPoints, PrepareLogicType::Booster};
    // A given order replaces the usual one entirely: a list with only Booster prepares nothing
    // else.
    std::span<const PrepareLogicType> order = usualOrder;
    if (!prepareOrder.empty())
        order = prepareOrder;

    OutputList outputs;
    // The steps draw from the same generator, so another order can put objects on other cells.
    for (PrepareLogicType type : order)
        outputs.Append(Prepare(_game, type));
    AddDebugOutput(debugMode, outputs, 0);
    _game.State.Random.Edit() = _game.Random.GetState();
    LogOutputs(outputs);
    return outputs;
}

OutputList GameManager::Play(int32_t multiplier, PlayStrategyType playStrategyType,
    const List<PrepareLogicType>& prepareOrder, bool debugMode)
{
    if (_game.Config.Cells.empty())
        throw std::logic_error("There is no board to play on yet");

    _game.LogInfo("Play start hash: {0}", GetStateHashCode(_game.State));
    OutputList outputs{RandomOutput(_game.State.Random->Iteration, _game.State.Random->SubIteration)};
    AddDebugOutput(debugMode, outputs, 1);
    // `debugMode` is not passed on: the states before and after this step are already recorded
    // here as iterations 1 and 2, and PrepareState would add its own as 0.
    outputs.Append(PrepareState(prepareOrder));
    AddDebugOutput(debugMode, outputs, 2);

    CubesOutput cubes;
    cubes.Cubes = ThrowCubes(_game, playStrategyType, cubes.Predefined);
    cubes.Type = _game.Config.CubesStrategyType;
    cubes.PlayStrategy = playStrategyType;
    // The token moves by the sum of all cubes: 3 and 4 make 7 steps.
    int32_t sum = std::accumulate(cubes.Cubes.begin(), cubes.Cubes.end(), 0);
    outputs.Add(std::move(cubes));
    ++_game.State.ThrowsCount;

    outputs.Append(MoveTo(sum, multiplier, playStrategyType));
    // Has to follow the move, whose outputs it searches for laws. Its own outputs are appended
    // after the search, so they are not searched again.
    outputs.Append(Relocate(outputs, multiplier, playStrategyType));

    _game.State.Random.Edit() = _game.Random.GetState();
    _game.LogInfo("Play finish hash: {0}", GetStateHashCode(_game.State));
    LogOutputs(outputs);
    return outputs;
}

// Cells that nothing happens on are skipped: the next move begins before them.
OutputList GameManager::MoveTo(int32_t cellsCount, int32_t multiplier, PlayStrategyType playStrategyType)
{
    OutputList outputs;
    BoardState& state = _game.State;
    int32_t from = state.Cell;
    for (int32_t remaining = cellsCount; remaining > 0; --remaining) {
        // On 40 cells, 5 steps from cell 38 visit 39, 0, 1, 2 and 3. The new circle is reported on
        // reaching 0, before anything that cell yields.
        if (++state.Cell >= _game.Config.Cells.Count()) {
            state.Cell = 0;
            outputs.Add(CircleChangedOutput(++state.Circle));
        }

        const Poly<CellDto>& cell = _game.Config.Cells[state.Cell];
        CellMove move{.Cell = state.Cell,
            .Multiplier = multiplier,
            .IsStand = remaining == 1,
            .PlayStrategyType = playStrategyType};
        OutputList cellOutputs = ProcessMove(_game, cell, move);
        if (cellOutputs.empty())
            continue;
        // The move precedes the cell's outputs, so that playback arrives before anything happens
        // there. From 3 to 7 with outcomes on 5 and 7 only, the moves are 3 to 5 and 5 to 7.
        outputs.Add(MoveOutput(from, state.Cell, cell->Key, move.IsStand));
        outputs.Append(std::move(cellOutputs));
        from = state.Cell;
    }

    outputs.Append(ProcessStandOnCell(multiplier, outputs));
    return outputs;
}

// What lies on the cell where the move has ended.
OutputList GameManager::ProcessStandOnCell(int32_t multiplier, const OutputList& move)
{
    int32_t cell = _game.State.Cell;
    // The order decides both the order of the outputs and which refill draws random numbers first.
    // Event points also get the outputs of the move that led here.
    OutputList outputs = Shields::ProcessStandOnCell(_game, cell, multiplier);
    outputs.Append(SpyHunts::ProcessStandOnCell(_game, cell, multiplier));
    outputs.Append(EventPoints::ProcessStandOnCell(_game, cell, multiplier, move));
    outputs.Append(EngineBoosters::ProcessStandOnCell(_game, cell));
    outputs.Append(Stars::ProcessStandOnCell(_game, cell));
    return outputs;
}

// A law may send the token on. One that is drawn on the way there does not.
OutputList GameManager::Relocate(
    const OutputList& outputs, int32_t multiplier, PlayStrategyType playStrategyType)
{
    OutputList relocation;
    for (const auto& output : outputs) {
        const auto* law = output->As<LawOutput>();
        // The distance is counted from where the token stands at that moment, so a second law in
        // the list starts where the first one ended.
        if (law && law->RelocationCellType)
            relocation.Append(MoveTo(GetCellsCount(*law->RelocationCellType), multiplier, playStrategyType));
    }
    return relocation;
}

int32_t GameManager::GetCellsCount(CellType type) const
{
    const List<Poly<CellDto>>& cells = _game.Config.Cells;
    // Starts at 1, so the cell under the token is not a candidate, and wraps past the end: on 10
    // cells, from cell 8 to one at 1 is 3 steps.
    for (int32_t i = 1; i < cells.Count(); ++i) {
        if (GetCellType(cells[_game.Wrap(_game.State.Cell + i)]) == type)
            return i;
    }
    return 0;
}

ItemDefinitionList GameManager::SpinFortuneWheel(int32_t& index)
{
    return Stars::SpinFortuneWheel(_game, index);
}

void GameManager::UseShield()
{
    // The count stops at 0, so a call without shields changes nothing.
    if (_game.State.Shields->Current > 0)
        --_game.State.Shields.Edit().Current;
}

BoardState GameManager::GetState() const
{
    // The city is cleared in a copy; the live state keeps it.
    BoardState state = _game.State;
    state.CityIndex = 0;
    return state;
}

ItemDefinitionList GameManager::GetCellItems(
    int32_t index, int32_t multiplier, std::optional<DarkScamGameType> gameType) const
{
    const List<Poly<CellDto>>& cells = _game.Config.Cells;
    // The index is not wrapped: 40 on a board of 40 cells throws.
    if (index < 0 || index >= cells.Count())
        throw std::out_of_range(Format("{0} {1} {2}", TypeNameOf(*this), index, cells.Count()));
    return GetItems(_game, cells[index], multiplier, gameType);
}

void GameManager::AddDebugOutput(bool debugMode, OutputList& outputs, int32_t iteration) const
{
    if (debugMode)
        outputs.Add(DebugOutput(GetObjectDebug(_game.State), iteration));
}

void GameManager::LogOutputs(const OutputList& outputs) const
{
    if (!_game.Logger)
        return;
    for (const auto& output : outputs)
        _game.Logger->Info(output->ToString());
}

}
