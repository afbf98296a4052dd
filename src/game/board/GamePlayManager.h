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
class IBoardEvent;
class ILevelRules;
class GameDiceProgressManager;
class GameMultiplierManager;
class GameSegmentsManager;
class GameSettingsManager;
class GameStateManager;
class GameSyncManager;
class PlayerModel;
class ZandorraManager;
class ZandorraSegmentationManager;

// Throws the dice. The same rules run here and in the board service, so a throw is shown at once, without
// waiting for an answer.
class GamePlayManager : public StateKeeper<Board::BoardState, StateFile::Game>,
                        public Board::IEngineLogger,
                        public Board::IExternalOutputProcessor {
public:
    Event<> PLAY_START;
    Event<> PLAY_FINISH; // all that the throw has brought was shown
    Event<const Board::OutputList&, const BoardPlayPayload&> ON_OUTPUTS;
    Event<const Board::Output&> ON_EXTERNAL_OUTPUT; // what happens on the board outside of throws
    Event<> RULES_CHANGED;                          // the cells may pay other sums now
    Event<const Profile::CheckPointsTargetGroupResult&, const Board::EventPointsHelperMetrics&,
        const BoardPlayPayload&>
        ON_EVENT_POINTS_HELPER_METRICS;

    ClientEventBus ClientEvents; // the rules of the city raise their events here

    const State* GetState() const override { return &_game.GetLiveState(); }

    // Call it after a change of anything that the rules depend on.
    void ReInitGameManager();

    const Board::GameManager& Game() const { return _game; }
    bool IsReady() const { return !_game.GetConfig().Cells.empty(); }

    List<int32_t> SpyCells() const; // none while the feature is off, even if some are still on the board

    bool CanPlay() const; // the player has the dice that a throw costs
    Task<> Play();        // ends when the throw has been shown, or when that was called off

    bool UseShield();
    // Returns what the wheel pays. `index` becomes the place that it stops at; below 0: nothing was drawn.
    ItemDefinitionList SpinFortuneWheel(int32_t& index);

    // What the service has signed for an advertisement that pays for one more spin.
    const Nested<SignedPayload<AdsPlacement>>& WheelPlacement() const { return _wheelPlacement; }
    Nested<SignedPayload<AdsPlacement>> UseWheelPlacement() { return std::exchange(_wheelPlacement, {}); }

    // --- For developers

    // From now on throws lead to cells of these types whenever they can.
    void SetCheatCellTypes(const List<Board::CellType>& types);
    bool IsFastGame() const { return _isFastGame; } // whether the games that cells begin are skipped
    void SetFastGame(bool isFast) { _isFastGame = isFast; }

protected:
    void Initialize() override;

private:
    // While an event runs, the dice can be kinder to a player who is close to its points, or far from them.
    struct Aim {
        Profile::CheckPointsTargetGroupResult Target{};
        Board::PlayStrategyType Strategy{};
        Board::EventPointsHelperMetrics Metrics; // how the strategy was found, for analytics
    };

    void OnBegin(State newest) override;
    Board::GameConfig GetConfig() const;
    Aim ChooseAim() const;
    Board::RollDiceRequest GetRequest(const Profile::CheckPointsTargetGroupResult& target) const;
    List<Board::PrepareLogicType> TakePrepareOrder();

    void Info(std::string_view message) override;
    void Error(std::string_view message) override;
    void ProcessOutputs(const Board::OutputList& outputs) override;

    Board::GameManager _game;
    List<Board::PrepareLogicType> _prepareOrder; // what was prepared anew since the last throw
    // The boosters as the last throw left them. The service never learns of one that comes and goes between
    // two throws.
    Nested<Board::GameBoostersState> _playedBoosters;

    Nested<SignedPayload<AdsPlacement>> _wheelPlacement; // of the last throw

    bool _hasTargetCellTypes = false;
    bool _isFastGame = false;
    bool _isDebugMode = false; // the rules log each step, here and in the service

    Inject<BoardServer> _boardServer{this};
    Inject<FeatureManager> _features{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<IBoardEvent> _event{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStateManager> _states{this};
    Inject<GameSyncManager> _sync{this};
    Inject<ILevelRules> _levels{this};
    Inject<PlayerModel> _player{this};
    Inject<ZandorraManager> _zandorra{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
    Inject<ITutorials> _tutorials{this};
};

}
