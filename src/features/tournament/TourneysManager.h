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

#include <set>

namespace ZandorraSDK {
class IZandorraIdService;
class LeaderboardService;
class TourneysService;
}

namespace Game {

class AppStateManager;
class FeatureManager;
class GameItemsManager;
class GamePlayButtonManager;
class GameStateManager;
class GameUIManager;
class HudItemsManager;
class TourneyPointsProcessor;
class WindowsManager;
class WindowsQueueManager;

// Something that brings points.
RECORD(TourneyCustomTaskData, Record, (GameActionType) Type, (String) Title);

RECORD(TourneyCustomTaskGroupData, Record,
    (String) Title,
    (String) Icon,
    (bool) GroupMultiplier, // the bet counts
    (List<TourneyCustomTaskData>) Tasks);

// How a tourney looks: keys of the text table, and pictures. Without it there is a plain cup.
struct TourneyCustomData : Record {
    String Title;
    String IconImage; // of its points
    String IconBtnImage;
    String HeaderImage;
    List<TourneyCustomTaskGroupData> TaskGroups;
    bool TasksMultiplier = false;
    int64_t LeaderboardUpdateTime = 0; // in seconds; 0: the usual one, less: never

    FIELDS(Record, FIELD(Title), FIELD(IconImage), FIELD(IconBtnImage), FIELD(HeaderImage), FIELD(TaskGroups),
        FIELD(TasksMultiplier), FIELD(LeaderboardUpdateTime))
};

// One in which the player takes part.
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
    List<PlayerInfo> Profiles; // of those, in the same order
};

using TourneyCheckpointsPayload = PayloadOf<RpcPayloadType::TourneyCheckpoints>;
using TourneyFinishPayload = PayloadOf<RpcPayloadType::TourneyFinish>;

struct TourneyCheckpointCollectInfo {
    String TourneyId;
    TourneyCheckpointsPayload Payload;
    Rewards Items;
};

// How it has ended for the player.
struct TourneyFinishPositionInfo {
    TourneyVisualInfo Tourney;
    TourneyFinishPayload Payload;
    std::optional<int64_t> Place;
    Rewards Prize; // his already, but he hasn't seen it
};

// Lets the player take part in every series of tourneys that is meant for him, and claims what he wins there.
class TourneysManager : public Manager {
public:
    Event<> ON_SETTINGS_CHANGED;
    Event<const TourneyLeaderboardInfo&> ON_LEADERBOARD_RECEIVED;
    Event<const TourneyCheckpointCollectInfo&> ON_CHECKPOINTS_COLLECT;
    Event<const TourneyFinishPositionInfo&> ON_FINISH_POSITION;

    // With each connection. Nobody waits for it.
    Task<> InitTourneys();

    // None for one that is gone, or in which the player has no part.
    std::optional<TourneyVisualInfo> GetVisualInfo(const String& tourneyId) const;
    TourneyState GetState(const TourneysItem& tourney) const;
    double GetSecondsLeft(const TourneysItem& tourney) const;
    int64_t GetPoints(const String& tourneyId) const; // of the player

    Task<std::optional<TourneyLeaderboardInfo>> GetLeaderBoard(TourneysInfo info, int64_t count);
    Task<std::optional<int64_t>> GetOwnPlace(TourneysInfo info);
    std::string GetOwnMember() const; // as whom the player stands on it

    // Claims the steps that are reached. They are his from now on.
    Task<Rewards> CollectCheckpoints(String tourneyId);

    // Those of finished tourneys that the player hasn't seen. Whoever shows one takes it.
    const std::vector<TourneyFinishPositionInfo>& GetResults() const { return _results; }
    std::optional<TourneyFinishPositionInfo> TakeResult(const String& tourneyId);

    // The player has seen how it ended. Only a prize would be news.
    void AddFinishedTourney(const String& tourneyId) { _finished.insert(tourneyId); }

protected:
    void Initialize() override;

private:
    void TryUpdateLiveTourneys();
    Routine UpdateTourneys();
    Task<> JoinTourneys();
    Task<> FinishTourneys();
    Task<> ClaimPosition(TourneysItem tourney);
    Routine AnnounceResults();

    bool _isUpdateWanted = false;
    bool _isUpdateIncomplete = false; // the service will soon answer something else
    bool _isClaiming = false;
    RoutineHandle _update, _announcement;
    DelayHandle _retry;
    std::vector<TourneyFinishPositionInfo> _results;
    std::set<String> _finished;

    Inject<AppStateManager> _appStates{this};
    Inject<FeatureManager> _features{this};
    Inject<GameItemsManager> _items{this};
    Inject<GamePlayButtonManager> _playButton{this};
    Inject<GameStateManager> _states{this};
    Inject<GameUIManager> _ui{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<IPlayerInfos> _players{this};
    Inject<IZandorraIdService> _account{this};
    Inject<OwedItems> _owed{this};
    Inject<LeaderboardService> _leaderboards{this};
    Inject<TourneyPointsProcessor> _points{this};
    Inject<TourneysService> _tourneys{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueManager> _queue{this};
};

// What a tourney pays, as the game knows it. What this version doesn't understand is left out.
ItemDefinitionList ReadItems(const List<Json>& items);

}
