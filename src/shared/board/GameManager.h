#pragma once

#include "shared/ClientEventBus.h"
#include "shared/board/BoardGame.h"
#include "shared/board/Shields.h"
#include "shared/board/SpyHunts.h"

namespace Shared::Board {

// The version of these rules. The board service tells its own.
namespace GameManagerVersion {
constexpr int64_t Version = 15;
}

// Receives what happens on the board outside of throws. Whoever implements it is `Tracked`.
class IExternalOutputProcessor {
public:
    virtual ~IExternalOutputProcessor() = default;
    virtual void ProcessOutputs(const OutputList& outputs) = 0;
};

// The rules of the board. The same configuration, state and throws give the same outcomes here and in the
// board service, which checks each throw.
class GameManager : public Tracked {
public:
    // Completes what the state lacks. Throws for a board without cells or dice and leaves the game as it was.
    void Init(GameConfig config, BoardState state = {});
    void Deinit();

    void SetEventBus(ClientEventBus& bus);
    void SetExternalOutputProcessor(Ref<IExternalOutputProcessor> processor) { _outputProcessor = processor; }
    void SetLogger(Ref<IEngineLogger> logger) { _game.Logger = logger; }

    // What the player's experience opens. A missing list changes nothing.
    void SetCellRules(const List<Poly<CellRuleDto>>& rules);
    void SetShieldRules(const List<ShieldRuleDto>& rules) { Shields::SetRules(_game, rules); }
    void SetSpyHuntRules(const List<SpyHuntRuleDto>& rules) { SpyHunts::SetRules(_game, rules); }

    // Cells that throws aim at with the strategy `CheatCellTypes`.
    void SetTargetCellTypes(const List<CellType>& types) { _game.TargetCellTypes = types; }

    // Puts missing objects on the board; in the usual order where none is given.
    OutputList PrepareState(const List<PrepareLogicType>& prepareOrder = {}, bool debugMode = false);

    // Plays one throw. `multiplier` is what it costs in dice; whether the player has them is up to the
    // caller.
    OutputList Play(int32_t multiplier, PlayStrategyType playStrategyType,
        const List<PrepareLogicType>& prepareOrder = {}, bool debugMode = false);

    ItemDefinitionList SpinFortuneWheel(int32_t& index);
    void UseShield();

    const GameConfig& GetConfig() const { return _game.Config; }
    const BoardState& GetLiveState() const { return _game.State; }
    BoardState GetState() const; // to be stored: without the city

    // What a cell would pay now. Dark scam cells need to know which game is meant.
    ItemDefinitionList GetCellItems(
        int32_t index, int32_t multiplier, std::optional<DarkScamGameType> gameType = {}) const;

private:
    void OnCityUpgrade(const CityUpgradeEvent& event);
    OutputList MoveTo(int32_t cellsCount, int32_t multiplier, PlayStrategyType playStrategyType);
    OutputList ProcessStandOnCell(int32_t multiplier, const OutputList& move);
    OutputList Relocate(const OutputList& outputs, int32_t multiplier, PlayStrategyType playStrategyType);
    int32_t GetCellsCount(CellType type) const; // to the next one of the type; 0 without another
    void AddDebugOutput(bool debugMode, OutputList& outputs, int32_t iteration) const;
    void LogOutputs(const OutputList& outputs) const;

    BoardGame _game;
    Ref<ClientEventBus> _eventBus;
    Ref<IExternalOutputProcessor> _outputProcessor;
};

}
