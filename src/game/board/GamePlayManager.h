#pragma once

#include "clients/board/GameRecords.h"
#include "game/ITutorials.h"
#include "server/RpcPayload.h"
#include "server/states/StateKeeper.h"
#include "shared/board/EventPointsHelper.h"
#include "shared/board/GameManager.h"
#include "shared/profile/CheckPoints.h"

namespace Game {

class BoardServer;
class FeatureManager;
class GameBoosterManager;
class GameCheckPointsManager;
class GameDiceProgressManager;
class GameMultiplierManager;
class GameSegmentsManager;
class GameSettingsManager;
class GameStateManager;
class GameSyncManager;
class PlayerExperienceManager;
class PlayerModel;
class ZandorraManager;
class ZandorraSegmentationManager;

// Throws the dice. The rules run here and on the board service, and nobody waits for the latter: what they
// say is shown at once.
class GamePlayManager : public StateKeeper<Board::BoardState, StateFile::Game>,
                        public Board::IEngineLogger,
                        public Board::IExternalOutputProcessor {
public:
    Event<> PLAY_START;
    Event<> PLAY_FINISH; // the player has seen it all
    Event<const Board::OutputList&, const BoardPlayPayload&> ON_OUTPUTS;
    Event<const Board::Output&> ON_EXTERNAL_OUTPUT; // what happens on the board outside of throws
    Event<const Profile::CheckPointsTargetGroupResult&, const Board::EventPointsHelperMetrics&,
        const BoardPlayPayload&>
        ON_EVENT_POINTS_HELPER_METRICS;

    ClientEventBus ClientEvents; // for the rules of the city

    const State* GetState() const override { return &_game.GetLiveState(); }

    void ReInitGameManager(std::optional<Board::PrepareLogicType> changed = {}); // other rules are in force

    const Board::GameManager& Game() const { return _game; }
    bool IsReady() const { return !_game.GetConfig().Cells.empty(); }

    bool CanPlay() const; // the player has the dice that a throw costs
    Task<> Play();        // ends when the throw has been shown, or when that was called off

    bool UseShield();
    ItemDefinitionList SpinFortuneWheel(int32_t& index); // of what was drawn; below 0: nothing

    // What the service has signed for an advertisement that pays for one more spin.
    const Nested<SignedPayload<AdsPlacement>>& WheelPlacement() const { return _wheelPlacement; }

    // --- For developers

    void SetCheatCellTypes(const List<Board::CellType>& types); // throws lead there whenever they can
    bool IsFastGame() const { return _isFastGame; }             // without the games of the cells
    void SetFastGame(bool isFast) { _isFastGame = isFast; }

protected:
    void Initialize() override;

private:
    void OnBegin(State newest) override;
    Board::GameConfig GetConfig() const;
    Profile::CheckPointsTargetGroupResult GetTargetGroup() const;
    Board::RollDiceRequest GetRequest(const Profile::CheckPointsTargetGroupResult& target);
    List<Board::PrepareLogicType> TakePrepareOrder();

    void Info(std::string_view message) override;
    void Error(std::string_view message) override;
    void ProcessOutputs(const Board::OutputList& outputs) override;

    Board::GameManager _game;
    List<Board::PrepareLogicType> _prepareOrder; // what was prepared anew since the last throw
    // What they had on the board by then. Those that come and go between two throws the service never sees.
    Nested<Board::GameBoostersState> _playedBoosters;

    Nested<SignedPayload<AdsPlacement>> _wheelPlacement; // of the last throw

    bool _hasTargetCellTypes = false;
    bool _isFastGame = false;
    bool _isDebugMode = false; // the rules tell all that they do, here and at the service

    Inject<BoardServer> _boardServer{this};
    Inject<FeatureManager> _features{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<GameCheckPointsManager> _checkPoints{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStateManager> _states{this};
    Inject<GameSyncManager> _sync{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<PlayerModel> _player{this};
    Inject<ZandorraManager> _zandorra{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
    Inject<ITutorials> _tutorials{this};
};

}
