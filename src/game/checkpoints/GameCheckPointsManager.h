#pragma once

#include "game/board/BoardSources.h"
#include "server/states/StateKeeper.h"
#include "shared/board/BoardSettings.h"
#include "shared/profile/BoosterSettings.h"
#include "shared/profile/CheckPoints.h"

namespace ZandorraSDK {
class ActionManager;
class INtpTimer;
class ITimer;
}

namespace Game {

class FeatureManager;
class GameBoardManager;
class GameBoosterManager;
class GameEventsManager;
class GameItemsManager;
class GameNotifyManager;
class GamePlayManager;
class GameSegmentsManager;
class GameSettingsManager;
class ProfileServer;
class RpcManager;
class TimeManager;
class ZandorraSegmentationManager;

// The way from one checkpoint to the next.
struct CheckPointStretch {
    const Profile::MilestoneCheckPointDto* Next = nullptr; // none: all are reached
    int64_t Points = 0;                                    // since the last checkpoint
    int64_t Target = 0;

    float Part() const { return Target > 0 ? float(Points) / float(Target) : 1; }
};

// The event on the board, such as a fair. Its points lie on the cells, and some games pay them, too. At
// certain numbers of points there are checkpoints, each with a reward. Without services an event lasts a
// week, and the next one begins earlier if the player has won all rewards.
class GameCheckPointsManager : public StateKeeper<Profile::CheckPointsState, StateFile::CheckPoints>,
                               public IBoardEvent {
public:
    using KnownAs = Interfaces<IStateKeeper<State>, IBoardEvent>;

    const State* GetState() const override { return &_rules.GetState(); }
    const List<Profile::MilestoneCheckPointDto>& GetCheckPoints() const
    {
        return _rules.GetConfig().CheckPoints;
    }

    bool HasActiveEvent() const;
    bool IsActive(const String& event) const
    {
        return HasActiveEvent() && GetState()->MilestoneRootKey == event;
    }
    std::optional<int64_t> GetEnd() const; // in Unix seconds; none: that is not known yet
    std::string GetTimeLeft() const;
    CheckPointStretch GetStretch(int64_t points) const;
    bool IsCompleted() const override { return !GetStretch(GetState()->ProgressCounter).Next; }

    // How the event looks. If that is missing, points count, but nothing is shown.
    const Board::EventPointsVisualDto* GetVisualConfig() const;

    const Board::EventPointsDto* GetEngineConfig() const override;
    std::optional<Profile::CheckPointsTargetGroupResult> GetTargetGroup() const override;
    String GetCheckPointSegmentKey() const override;

    using PointsBooster = Profile::CheckPointsMultiplierBoosterDefinitionDto;
    const PointsBooster* GetBooster() const; // none unless one is active
    int64_t Boost(int64_t points) const;     // what the points are worth with the active booster

    // Adds points, which the player owns at once, and returns the new sum. When they have flown to the panel,
    // `ShowPoints` counts them there.
    int64_t AddPoints(int64_t points);
    void ShowPoints(int64_t sum);
    int64_t ShownPoints() const { return _shownPoints; }
    Event<> POINTS_SHOWN;

    // Returns whether so many points would reach a reward that isn't claimed yet.
    bool HasReward(int64_t points) const;
    // Claims the rewards that the shown points have reached, for the caller to give to the player.
    ItemDefinitionList CollectCheckpoints();

    void PutOnBoard(const List<int32_t>& cells);
    void ClearBoard();

protected:
    void Initialize() override;

private:
    void OnBegin(State newest) override;
    void Take(State newest);
    const Profile::MilestoneCheckPointSegmentDto* FindSegment(const State& state) const;
    void OnSecond();
    void EndBy(DateTime latest);
    bool HasRunOut() const;
    bool HasPaidAll() const;
    String FindNext() const;
    Routine BeginNext();
    Task<> PayLastRewards();
    void RefillBoard();

    Profile::CheckPointsManager _rules;
    String _segmentKey;
    int64_t _shownPoints = 0;
    bool _isRunning = false;
    Task<bool> _claim; // the latest; without services it fails

    Inject<ActionManager> _actions{this};
    Inject<FeatureManager> _features{this};
    Inject<GameBoardManager> _board{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<GameEventsManager> _gameEvents{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<RpcManager> _rpc{this};
    Inject<TimeManager> _times{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
