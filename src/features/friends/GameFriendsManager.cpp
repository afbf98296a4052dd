/*
 * Keeps the game's picture of the player's friends on top of services that may be late or silent.
 * Events of the game, the feature and Facebook lead to Connect; once the friends service is
 * initialized, OnConnected takes over its count, sends waiting codes and fetches the requests.
 * What alters a friendship or settles a request goes to the service first and, on success, through
 * Change, which keeps count, requests and badge in step before others hear of it. Lists for
 * windows are fetched on demand and not kept.
 */
#include "features/friends/GameFriendsManager.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "app/kit/FeatureManager.h"
#include "base/Find.h"
#include "base/Text.h"
#include "engine/platform/App.h"
#include "features/friends/FriendCode.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/board/GameStateManager.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "sdk/gameservices/leaderboard/LeaderboardService.h"
#include "server/BoardServer.h"

namespace Game {

// Links wait on devices under this key, so a new name would lose them.
static constexpr std::string_view linkKey = "friends.link";

// The experience comes from callers that know it, such as the ladder with its score; otherwise it
// stays 0.
static FriendInfo ToFriend(const PlayerInfo& player, int64_t experience = 0)
{
    return {.UID = player.UserId, .Name = player.Name, .Avatar = player.Avatar, .Experience = experience};
}

static List<FriendInfo> WithDefaults(List<FriendInfo> players)
{
    for (FriendInfo& player : players)
        PlayerInfoHelper::FillDefaults(player.UID, player.Name, player.Avatar);
    return players;
}

// Also stands in for the server's ids in GetFriendsForAttack, which then looks these players up
// like others.
static const List<int64_t> fakeFriendIds{4618472, 4618612, 4618643};

static List<FriendInfo> GetFakeFriends()
{
    List<FriendInfo> friends;
    for (int64_t userId : fakeFriendIds)
        friends.push_back({.UID = userId});
    return WithDefaults(std::move(friends));
}

void GameFriendsManager::Initialize()
{
    Manager::Initialize();
    _states->CHANGE_STATE.Add(this, [this](GameState state) {
        if (state == GameState::Init)
            Begin();
        // Without the service there is nothing to ask yet; OnConnected fetches the requests when
        // it comes up.
        if (state == GameState::City && _friends->IsInitialized())
            UpdateRequests();
    });
    // The feature can open in the middle of a game. Connect checks whether it is available now, so
    // the handler doesn't have to.
    _features->STATE_CHANGED.Add(this, [this](FeatureType feature) {
        if (feature == FeatureType::Friends)
            Connect();
    });
    _friends->INITIALIZED.Add(this, &GameFriendsManager::OnConnected);
    _facebook->FB_LOGIN_SUCCESS.Add(this, [this](const std::string& token) { SyncFacebook(token); });
    App::LINK_ACTIVATED.Add(this, [this](const std::string&) { TakeLink(); });
    // A link that started the app may have come before the handler above was added.
    TakeLink();
}

// --- The way to the services

bool GameFriendsManager::IsOnline() const
{
    return _rpc->Settings.Online;
}

// The service outlives the game, and may still know of another player.
Task<> GameFriendsManager::Begin()
{
    if (_friends->IsInitialized())
        co_await _friends->ForceReinit();
    else
        co_await Connect();
}

// Does nothing if the service is already initialized, so callers can await it before a request
// without a test of their own. It returns the state after the attempt, which is also false while
// the feature is closed.
Task<bool> GameFriendsManager::Connect()
{
    bool isOpen = _features->IsFeatureAvailable(FeatureType::Friends) == FeatureStatus::Available;
    if (IsOnline() && isOpen && !_friends->IsInitialized())
        co_await _friends->Init();
    co_return _friends->IsInitialized();
}

void GameFriendsManager::OnConnected()
{
    // From here on Change keeps the count by adding and subtracting, without asking the service
    // again.
    _friendsCount = _friends->FriendsCount();
    // FollowLink ends at once while the service isn't initialized, so a stored link needs this new
    // start.
    TakeLink();
    FollowReferrer();
    UpdateRequests();
}

// Uses the defaults in place of sizes of 0.
FriendListSettings GameFriendsManager::ListSettings() const
{
    using Settings = FriendListSettings;
    // Works on a copy, so the fetched settings stay as they came.
    Settings settings = *_settings;
    for (auto size : {&Settings::LeaderboardRecordsPerPage, &Settings::LeaderboardRecordsMax,
             &Settings::SuggestedFriendsCount, &Settings::RequestsCount, &Settings::AttackFriendsCount,
             &Settings::AttackRevengeCount}) {
        // Negative sizes count as missing too: a `RequestsCount` of 0 or -1 becomes 10. A new size
        // has to be added to the list above to get this treatment.
        if (settings.*size <= 0)
            settings.*size = Settings().*size;
    }
    return settings;
}

// --- Friends who have invited the player

// Keeps a friend's link until the player may have friends and the service answers, if need be for days.
void GameFriendsManager::TakeLink()
{
    // The exchange takes the link out, so it is handled once. A link without a code is dropped and
    // doesn't replace a stored one.
    if (String link = std::exchange(App::LastLink(), {}); !FriendCode::FindIn(link).empty())
        _prefs->SetAsync(linkKey, link);
    // One routine at a time is enough, as its loop also finds a link that is stored while it
    // waits.
    if (!_following.IsRunning())
        _following = Start(FollowLink());
}

Routine GameFriendsManager::FollowLink()
{
    while (_friends->IsInitialized() && _prefs->Has(linkKey)) {
        auto link = _prefs->Get<String>(linkKey);
        if (!co_await SendCodeIn(link))
            co_return;
        // A newer link may have been stored during the wait. Then it isn't deleted, and the next
        // round sends it. If the service didn't answer, the routine has already ended and the link
        // stays for the next TakeLink.
        if (_prefs->Get<String>(linkKey) == link)
            _prefs->Delete(linkKey);
    }
}

// Sends the code with which the game was installed, but only once.
Task<> GameFriendsManager::FollowReferrer()
{
    constexpr std::string_view key = "friends.referrer_sent";
    std::string referrer = App::InstallReferrer(); // the store may tell it later
    // The mark is set only after an answer, so a silent service means another attempt at the next
    // connection. A referrer without a code counts as done as well.
    if (!referrer.empty() && !_prefs->Has(key) && co_await SendCodeIn(referrer))
        _prefs->SetAsync(key, true);
}

// Returns false if the service hasn't answered.
Task<bool> GameFriendsManager::SendCodeIn(std::string link)
{
    String code = FriendCode::FindIn(link);
    // There is nothing to send, now or later, so the caller may forget the link.
    if (code.empty())
        co_return true;
    CodeAnswer answer = co_await ApplyCode(code, FriendOperationType::AddFriendDeepLink);
    if (answer.Data->Friend.UID)
        Log::Info(LogChannel::Game, "Referral code was sent successfully!");
    // Tells whether the service answered, not whether it liked the code. A refused code would be
    // refused again, so it isn't kept.
    co_return answer.ServerError == GameServerError::NoError;
}

Task<GameFriendsManager::CodeAnswer> GameFriendsManager::ApplyCode(String code, FriendOperationType operation)
{
    CodeAnswer answer = co_await _friends->ApplyReferralCode({.Code = code});
    // Clearing the friend keeps a refused code from reaching Change below, and gives callers one
    // thing to test: the id.
    if (answer.Data->Result != FriendsError::None)
        answer.Data.Edit().Friend = {}; // who can't be added, such as the player himself
    if (answer.Data->Friend.UID)
        Change(operation, answer.Data->Friend.UID, 1);
    co_return answer;
}

Task<> GameFriendsManager::SyncFacebook(std::string token)
{
    if (co_await Connect())
        co_await _friends->SyncFbFriends({.Token = token});
    // Raised whether or not the sync took place, and without an id, as no single friend is meant.
    FRIENDS_CHANGED.Invoke(FriendOperationType::ConnectFb, std::nullopt);
}

// --- Friends and ladders

Task<std::optional<RankingPage>> GameFriendsManager::GetFriends(int32_t offset, int32_t limit)
{
    bool isConnected = co_await Connect();
    // Tested before the connection, so that invented friends show up without a service.
    if (UseFakeFriends) {
        RankingPage page{.IsLast = true};
        for (const FriendInfo& player : GetFakeFriends())
            page.Players.push_back({.Player = player});
        co_return page;
    }
    if (!isConnected)
        co_return {};
    auto answer = co_await _friends->GetFriends({.Offset = offset, .Limit = limit});
    if (!answer.Success)
        co_return {};
    // A page shorter than asked for is the last. If exactly `limit` friends are left, the page
    // after it comes back empty and ends the list.
    RankingPage page{.IsLast = answer.Data->Friends.Count() < limit};
    for (const FriendInfo& player : WithDefaults(answer.Data->Friends))
        page.Players.push_back({.Player = player});
    co_return page;
}

Task<std::optional<RankingPage>> GameFriendsManager::GetGlobalLadder(int32_t offset, int32_t limit)
{
    return GetLadder(*_ladders.Global, offset, limit);
}

Task<std::optional<RankingPage>> GameFriendsManager::GetLocalLadder(int32_t offset, int32_t limit)
{
    return GetLadder(*_ladders.Geo, offset, limit);
}

// Leaves out members of the ladder that are no players.
Task<std::optional<RankingPage>> GameFriendsManager::GetLadder(
    LadderKeyDto ladder, int32_t offset, int32_t limit)
{
    // Without a key there is no ladder to ask for, which is an empty last page and not a failure.
    if (ladder.Guid.empty())
        co_return RankingPage{.IsLast = true};
    // The service counts places from 1: offset 0 starts at 1, and offset 20 at 21.
    auto answer =
        co_await _leaderboards->Range({.Type = ladder.Type, .Guid = ladder.Guid}, offset + 1, limit);
    if (!answer.Success)
        co_return {};

    // Counts the items before the filter below. With 20 asked for and 2 that are no players, the
    // page has 18 players but isn't the last.
    RankingPage page{.IsLast = answer.Data->Items.Count() < limit};
    List<int64_t> userIds;
    for (const LeaderboardItem& item : answer.Data->Items) {
        // A member that is no number, or is 0, is skipped. Ids and players grow together, so the
        // same index means the same player in both lists.
        if (int64_t userId = ParseNumber<int64_t>(item.Member).value_or(0)) {
            userIds.push_back(userId);
            page.Players.push_back({ToFriend({}, item.Score), item.Place});
        }
    }
    // The loop pairs by index and so relies on getting the players in the order of the ids.
    List<PlayerInfo> players = co_await _players->GetPlayerInfoListAsync(userIds);
    for (int32_t i = 0; i < players.Count(); ++i) {
        FriendInfo& player = page.Players[i].Player;
        // Replaces the whole entry, so the score saved in it above is handed on.
        player = ToFriend(players[i], player.Experience);
    }
    co_return page;
}

// --- New friends

// If the service doesn't answer, the known requests stay.
Task<bool> GameFriendsManager::UpdateRequests()
{
    auto answer = co_await _friends->GetRequestsList({.Limit = ListSettings().RequestsCount});
    bool isKnown = answer.Success || UseFakeFriends;
    if (isKnown) {
        _requests = UseFakeFriends ? GetFakeFriends() : WithDefaults(answer.Data->Friends);
        ShowRequests();
    }
    co_return isKnown;
}

Task<std::optional<List<FriendInfo>>> GameFriendsManager::GetSuggestedFriends()
{
    auto answer = co_await _friends->GetSuggestedFriends({.Limit = ListSettings().SuggestedFriendsCount});
    if (!answer.Success)
        co_return {};
    co_return WithDefaults(answer.Data->Friends);
}

// Success changes the count; a refusal by a service that did answer means that the shown list is
// stale. Both return true, and only a missing answer returns false.
Task<bool> GameFriendsManager::Unfriend(int64_t userId)
{
    auto answer = co_await _friends->Unfriend({.UID = userId});
    if (answer.Success)
        Change(FriendOperationType::Unfriend, userId, -1);
    else if (answer.ServerError == GameServerError::NoError) // the other player may have ended the friendship
        FRIENDS_OUTDATED.Invoke();
    co_return answer.ServerError == GameServerError::NoError;
}

Task<bool> GameFriendsManager::AcceptRequest(int64_t userId)
{
    return Finish(_friends->AcceptRequest({.UID = userId}), FriendOperationType::AcceptRequest, userId, 1);
}

Task<bool> GameFriendsManager::RejectRequest(int64_t userId)
{
    return Finish(_friends->RejectRequest({.UID = userId}), FriendOperationType::RejectRequest, userId, 0);
}

// The common end of accepting and rejecting. After a failure Change isn't called, so the request
// stays in the list and can be answered again.
Task<bool> GameFriendsManager::Finish(Task<FriendsService::Answer<Record>> call,
    FriendOperationType operation, int64_t userId, int32_t newFriends)
{
    bool isDone = (co_await call).Success;
    if (isDone)
        Change(operation, userId, newFriends);
    co_return isDone;
}

// If the other player has already asked for the same, both are friends at once.
Task<bool> GameFriendsManager::SendRequest(int64_t userId)
{
    auto answer = co_await _friends->SendRequest({.UID = userId});
    // The comparison serves as the number of new friends: 1 if the request made a friendship, 0 if
    // it only waits.
    if (answer.Success)
        Change(FriendOperationType::SendRequest, userId,
            answer.Data->Result == FriendsResultType::FriendOperationResultFriendAdded);
    co_return answer.Success;
}

Task<bool> GameFriendsManager::SkipSuggestion(int64_t userId)
{
    // Change isn't needed, as a skipped suggestion touches neither the count nor the requests.
    co_return (co_await _friends->SkipSuggestion({.UID = userId})).Success;
}

// Whatever the player has decided, the other one's request is settled.
void GameFriendsManager::Change(FriendOperationType operation, int64_t userId, int32_t newFriends)
{
    // Count, requests and badge are updated before the event, because listeners such as the
    // analytics read the new count from here.
    _friendsCount += newFriends;
    _requests.RemoveWhere([=](const FriendInfo& player) { return player.UID == userId; });
    ShowRequests();
    FRIENDS_CHANGED.Invoke(operation, userId);
}

void GameFriendsManager::ShowRequests()
{
    // The badge counts the requests held here, which are limited by the settings, and not
    // `RequestsCount()`.
    _badges->SetNotificationState(BubbleNotificationType::FriendsRequests, _requests.Count());
}

// --- Whom the player may attack

Task<std::optional<List<FriendInfo>>> GameFriendsManager::GetFriendsForAttack(std::string openId)
{
    auto answer = _boardServer->ShutDownGetFriends(ListSettings().AttackFriendsCount);
    bool isAnswered = co_await answer.Ended();
    List<int64_t> userIds = isAnswered ? answer.Result().FriendIds : List<int64_t>();
    // Raised before the result is judged, so a request without an answer is reported too, with 0
    // friends.
    FRIENDS_FOR_ATTACK_REQUESTED.Invoke(openId, userIds.Count());
    if (UseFakeFriends)
        userIds = fakeFriendIds;
    else if (!isAnswered)
        co_return std::nullopt;
    List<FriendInfo> friends;
    for (const PlayerInfo& player : co_await _players->GetPlayerInfoListAsync(userIds))
        friends.push_back(ToFriend(player));
    co_return friends;
}

Task<std::optional<List<RevengeInfo>>> GameFriendsManager::GetRevenges()
{
    auto answer = _boardServer->ShutDownGetRevenges(ListSettings().AttackRevengeCount);
    if (!co_await answer.Ended())
        co_return std::nullopt;
    List<Board::RevengeDto> attacks = answer.Result().Revenges;
    // Puts the latest attack first and leaves equal times in the server's order. It has to happen
    // before the ids are gathered, because players and attacks are matched by index below.
    std::ranges::stable_sort(attacks, std::greater(), &Board::RevengeDto::LastAttack);
    List<int64_t> userIds;
    for (const Board::RevengeDto& attack : attacks)
        userIds.push_back(attack.OpponentId);
    List<PlayerInfo> players = co_await _players->GetPlayerInfoListAsync(userIds);
    List<RevengeInfo> revenges;
    for (int32_t i = 0; i < players.Count(); ++i)
        revenges.push_back({.Player = ToFriend(players[i]),
            .AttacksCount = attacks[i].AttacksCount,
            .LastAttack = attacks[i].LastAttack});
    co_return revenges;
}

}
