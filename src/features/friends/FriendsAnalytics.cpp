/*
 * Listens to the friends manager, Facebook and the sessions, and passes what happens on to the
 * back office. Nobody calls it directly: all work starts from the events to which Initialize
 * subscribes.
 */
#include "features/analytics/BackOffice.h"
#include "features/analytics/SessionAnalytics.h"
#include "features/friends/Friends.h"
#include "features/friends/GameFriendsManager.h"

namespace Game {

namespace {

// Reports how friends are won and lost, and how many there are.
class FriendsAnalytics : public Manager {
    void Initialize() override;
    void Tell(FriendOperationType operation, std::optional<int64_t> userId);

    Inject<BackOffice> _backOffice{this};
    Inject<FacebookManager> _facebook{this};
    Inject<GameFriendsManager> _friends{this};
    Inject<SessionAnalytics> _sessions{this};
};

void FriendsAnalytics::Initialize()
{
    Manager::Initialize();
    // Without a back office nothing is subscribed, so sessions don't get their number of friends
    // either.
    if (!_backOffice)
        return;
    _friends->FRIENDS_CHANGED.Add(this, &FriendsAnalytics::Tell);
    // An attempt to connect concerns no particular friend, so the id stays empty.
    _facebook->FB_TRY_CONNECT.Add(this, [this](FriendOperationType placement) { Tell(placement, {}); });
    _friends->FRIENDS_FOR_ATTACK_REQUESTED.Add(this, [this](const std::string& openId, int64_t count) {
        _backOffice->Send(AttackDetailsEvent{
            .OpenID = openId, .FriendsAmount = count, .FBStatus = _facebook->IsLoggedIn()});
    });
    _sessions->SESSION_BEGINS.Add(
        this, [this](SessionStartEvent& session) { session.Friends = _friends->FriendsCount(); });
}

void FriendsAnalytics::Tell(FriendOperationType operation, std::optional<int64_t> userId)
{
    // The manager updates its count before it raises FRIENDS_CHANGED, so the number includes this
    // change. A count below 0 is reported as 0.
    _backOffice->Send(FriendsStatusEvent{.FriendZandorraUID = userId,
        .Status = int64_t(operation),
        .Friends = std::max<int64_t>(_friends->FriendsCount(), 0)});
}

}

void InstallFriendsAnalytics(IContext& game)
{
    game.Install<FriendsAnalytics>();
}

}
