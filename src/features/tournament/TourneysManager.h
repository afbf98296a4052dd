#pragma once

#include "base/Delay.h"
#include "base/Event.h"
#include "framework/Manager.h"
#include "game/items/Reward.h"
#include "sdk/tourneys/TourneysRequests.h"
#include "sdk/tourneys/TourneysSettings.h"
#include "server/Opponents.h"
#include "server/RpcPayload.h"
#include "shared/GameActionType.h"

#include <map>
#include <set>

namespace ZandorraSDK {
class IZandorraIdService;
class LeaderboardService;
class PlayerPrefsFile;
class TourneysService;
}

namespace Game {

class AppStateManager;
class FeatureManager;
class GameDiceProgressManager;
class GameItemsManager;
class GamePlayButtonManager;
class GameUIManager;
class HudItemsManager;
class OwedItems;
class TourneyPointsProcessor;
class WindowsQueueManager;

// An action that brings points.
RECORD(TourneyCustomTaskData, Record, (GameActionType) Type, (String) Title);

RECORD(TourneyCustomTaskGroupData, Record,
    (String) Title,
    (String) Icon,
    (String) IconBack,      // behind the icon
    (String) TitleBack,     // behind the title
    (bool) GroupMultiplier, // with a higher bet they count several times
    (List<TourneyCustomTaskData>) Tasks);

// How a tourney looks: keys of the text table, and pictures. A tourney without this data shows a plain cup.
struct TourneyCustomData : Record {
    String Title;
    String IconImage; // of its points
    String IconBtnImage;
    String BannerImage; // behind the steps
    String HeaderImage;
    List<TourneyCustomTaskGroupData> TaskGroups;
    bool TasksMultiplier = false;
    std::optional<int32_t> PointsTextIcon; // of its points in texts, by its number in "uiTextIcons"
    int64_t LeaderboardUpdateTime = 0;     // in seconds; 0: the default, below 0: never

    FIELDS(Record, FIELD(Title), FIELD(IconImage), FIELD(IconBtnImage), FIELD(BannerImage),
        FIELD(HeaderImage), FIELD(TaskGroups), FIELD(TasksMultiplier), FIELD(PointsTextIcon),
        FIELD(LeaderboardUpdateTime))
};

// A tourney in which the player takes part.
struct TourneyVisualInfo {
    TourneysItem Item;
    TourneysInfo Info;
    TourneysTerms Terms;
    TourneyCustomData CustomData;

    Rewards GetPositionRewards(const GameItemsManager& items, int64_t place) const;
};

struct TourneyLeaderboardInfo {
    String TourneyId;
    List<LeaderboardItem> Items;
    List<PlayerInfo> Profiles; // of the players in `Items`, in the same order
};

using TourneyCheckpointsPayload = PayloadOf<RpcPayloadType::TourneyCheckpoints>;
using TourneyFinishPayload = PayloadOf<RpcPayloadType::TourneyFinish>;

struct TourneyCheckpointCollectInfo {
    String TourneyId;
    TourneyCheckpointsPayload Payload;
    Rewards Items;
};

// The player's result in a finished tourney.
struct TourneyFinishPositionInfo {
    TourneyVisualInfo Tourney;
    TourneyFinishPayload Payload;
    std::optional<int64_t> Place;
    Rewards Prize; // owed already, but not shown yet; none where an earlier game has paid it
};

// Joins each series of tourneys that is meant for the player, and claims the prizes.
class TourneysManager : public Manager {
public:
    Event<> ON_SETTINGS_CHANGED;
    Event<const TourneyLeaderboardInfo&> ON_LEADERBOARD_RECEIVED;
    Event<const TourneyCheckpointCollectInfo&> ON_CHECKPOINTS_COLLECT;
    Event<const TourneyFinishPositionInfo&> ON_FINISH_POSITION;

    // None if the tourney is gone, or the player takes no part in it.
    std::optional<TourneyVisualInfo> GetVisualInfo(const String& tourneyId) const;
    TourneyState GetState(const TourneysItem& tourney) const;
    double GetSecondsLeft(const TourneysItem& tourney) const;
    int64_t GetPoints(const String& tourneyId) const; // of the player
    int64_t CountCollectedSteps(const TourneyVisualInfo& tourney) const;

    Task<std::optional<TourneyLeaderboardInfo>> GetLeaderBoard(TourneysInfo info, int64_t count);
    Task<std::optional<int64_t>> GetOwnPlace(TourneysInfo info);
    std::string GetOwnMember() const; // the player's id on the leaderboard

    // Claims the steps that are reached. Their rewards are owed from now on.
    Task<Rewards> CollectCheckpoints(String tourneyId);
    bool IsClaiming() const { return _isClaiming; } // waits for the service's answer

    // Results that the player hasn't seen yet. Whoever shows one takes it.
    const std::vector<TourneyFinishPositionInfo>& GetResults() const { return _results; }
    std::optional<TourneyFinishPositionInfo> TakeResult(const String& tourneyId);

    // Call it when the player has seen how the tourney ended: then only a prize is announced.
    void AddFinishedTourney(const String& tourneyId) { _finished.insert(tourneyId); }

protected:
    void Initialize() override;

private:
    Task<> InitTourneys();
    void TryUpdateLiveTourneys();
    Routine UpdateTourneys();
    void UpdateLater();
    Task<> JoinTourneys();
    Task<> FinishTourneys();
    bool IsUnseen(const String& tourneyId) const;
    void SetUnseen(const String& tourneyId, bool isUnseen);
    Task<> ClaimPosition(TourneysItem tourney);
    Task<> AddResult(String tourneyId, TourneyFinishPayload payload, Rewards prize);
    Routine AnnounceResults();

    struct StepsClaim {
        List<int32_t> Steps;
        TourneyCheckpointsPayload Payload;
    };
    // Claims whose answers were lost, by tourney. The service knows them by their payloads and answers again.
    std::map<String, StepsClaim> _lostSteps;
    std::map<String, TourneyFinishPayload> _lostFinishes;

    int64_t _beganAt = 0; // in Unix milliseconds
    bool _isUpdateWanted = false;
    bool _isUpdateIncomplete = false; // something was refused that may succeed a little later
    bool _isClaiming = false;
    RoutineHandle _update, _announcement;
    DelayHandle _retry;
    double _retryPause = 0; // in seconds
    std::vector<TourneyFinishPositionInfo> _results;
    std::set<String> _finished;

    Inject<AppStateManager> _appStates{this};
    Inject<FeatureManager> _features{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameItemsManager> _items{this};
    Inject<GamePlayButtonManager> _playButton{this};
    Inject<GameUIManager> _ui{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<INtpTimer> _clock{this};
    Inject<IPlayerInfos> _players{this};
    Inject<IZandorraIdService> _account{this};
    Inject<OwedItems> _owed{this};
    Inject<LeaderboardService> _leaderboards{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<TourneyPointsProcessor> _points{this};
    Inject<TourneysService> _tourneys{this};
    Inject<WindowsQueueManager> _queue{this};
};

// Reads the items that a tourney pays, without those that this version doesn't know. Nobody has credited them
// yet.
ItemDefinitionList ReadItems(const List<Json>& items);

}
