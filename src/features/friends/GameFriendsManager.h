#pragma once

#include "app/kit/RemoteConfig.h"
#include "features/friends/Ranking.h"
#include "game/profile/FacebookManager.h"
#include "sdk/friends/FriendsService.h"
#include "server/Opponents.h"
#include "server/ProfileServer.h"

namespace ZandorraSDK {
class DevicePrefsFile;
class LeaderboardService;
}

namespace Game {

class BoardServer;
class FeatureManager;
class GameBubbleNotificationManager;
class GameStateManager;
class PlayerInfoManager;

// How many players each list asks for.
struct FriendListSettings : Record {
    int32_t LeaderboardRecordsPerPage = 20;
    int32_t LeaderboardRecordsMax = 100;
    int32_t SuggestedFriendsCount = 10;
    int32_t RequestsCount = 10;
    int32_t AttackFriendsCount = 10;
    int32_t AttackRevengeCount = 10;

    FIELDS(Record, FIELD(LeaderboardRecordsPerPage), FIELD(LeaderboardRecordsMax),
        FIELD(SuggestedFriendsCount, "SuggestedFeriendsCount"), // spelled as the server knows it
        FIELD(RequestsCount), FIELD(AttackFriendsCount), FIELD(AttackRevengeCount))
};

struct RevengeInfo {
    FriendInfo Player;
    int32_t AttacksCount = 0; // how often that player has attacked
    DateTime LastAttack;
};

// The player's friends: who they are, who wants to be one, and who can be attacked. Without an answer from
// the service, tasks return `false` or none.
class GameFriendsManager : public Manager, public IStateKeeper<LadderKeys> {
public:
    using KnownAs = Interfaces<IStateKeeper<LadderKeys>>;

    Event<FriendOperationType, std::optional<int64_t>> FRIENDS_CHANGED; // what has happened, and with whom

    Event<> FRIENDS_OUTDATED; // the list has to be read again

    // The id of the window's opening, and the number of friends.
    Event<const std::string&, int64_t> FRIENDS_FOR_ATTACK_REQUESTED;

    bool UseFakeFriends = false; // for developers: invented friends, which need no service

    // Returns whether the friends service can be reached. Tries again if it couldn't be reached before.
    Task<bool> Connect();
    bool IsOnline() const;

    FriendListSettings ListSettings() const;
    // The code by which others find the player. Empty until the service has answered.
    const String& ReferralCode() const { return _friends->ReferralCode(); }
    int64_t FriendsCount() const { return _friendsCount; }

    Task<std::optional<RankingPage>> GetFriends(int32_t offset, int32_t limit);
    Task<std::optional<RankingPage>> GetGlobalLadder(int32_t offset, int32_t limit);
    Task<std::optional<RankingPage>> GetLocalLadder(int32_t offset, int32_t limit);

    const List<FriendInfo>& ActiveRequests() const { return _requests; }
    int64_t RequestsCount() const { return _friends->RequestsCount(); } // all of them, when the game began
    Task<bool> UpdateRequests();
    Task<std::optional<List<FriendInfo>>> GetSuggestedFriends();

    Task<std::optional<List<FriendInfo>>> GetFriendsForAttack(std::string openId);
    Task<std::optional<List<RevengeInfo>>> GetRevenges(); // the latest first

    Task<bool> Unfriend(int64_t userId);
    Task<bool> SendRequest(int64_t userId);
    Task<bool> AcceptRequest(int64_t userId);
    Task<bool> RejectRequest(int64_t userId);
    Task<bool> SkipSuggestion(int64_t userId);

    // The answer has no friend's id if the code belongs to nobody.
    using CodeAnswer = FriendsService::Answer<FriendsApplyReferralCodeResponse>;
    Task<CodeAnswer> ApplyCode(String code, FriendOperationType operation = FriendOperationType::AddFriend);

    void SetState(Fetched keys) override { _ladders = *keys; }

protected:
    void Initialize() override;

private:
    Task<> Begin();
    void OnConnected();
    void TakeLink();
    Routine FollowLink();
    Task<> FollowReferrer();
    Task<bool> SendCodeIn(std::string link);
    Task<> SyncFacebook(std::string token);
    Task<std::optional<RankingPage>> GetLadder(LadderKeyDto ladder, int32_t offset, int32_t limit);
    Task<bool> Finish(Task<FriendsService::Answer<Record>> call, FriendOperationType operation,
        int64_t userId, int32_t newFriends);
    void Change(FriendOperationType operation, int64_t userId, int32_t newFriends);
    void ShowRequests();

    LadderKeys _ladders;
    List<FriendInfo> _requests;
    int64_t _friendsCount = 0;
    RoutineHandle _following; // the routine that follows a friend's link

    Inject<BoardServer> _boardServer{this};
    Inject<FacebookManager> _facebook{this};
    Inject<FeatureManager> _features{this};
    Inject<FriendsService> _friends{this};
    Inject<GameBubbleNotificationManager> _badges{this};
    Inject<GameStateManager> _states{this};
    Inject<LeaderboardService> _leaderboards{this};
    Inject<PlayerInfoManager> _players{this};
    Inject<DevicePrefsFile> _prefs{this}; // a link can arrive before anybody plays
    Inject<RpcManager> _rpc{this};
    RemoteConfig<FriendListSettings> _settings{this, "friends_settings"};
};

}
