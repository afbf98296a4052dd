#pragma once

#include "base/Enum.h"
#include "base/Event.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class EventBase;
class IAccountOverlay;
class IZandorraIdService;
}

namespace Game {

// What the player did with friends. The first three say where the player tapped to connect to the social
// network.
ENUM(FriendOperationType, (TryConnectFbFromInviteFriends, -3), (TryConnectFbFromFriends),
    (TryConnectFbFromProfile), (ConnectFb), (Unfriend), (AddFriend), (AddFriendDeepLink), (AcceptRequest),
    (SendRequest), (RejectRequest));

// The player's account at the social network, with its friends, name and picture.
class FacebookManager : public Manager {
public:
    Event<FriendOperationType> FB_TRY_CONNECT;
    Event<const std::string&> FB_LOGIN_SUCCESS; // with the token
    Event<> FB_RECEIVE_PROFILE;

    bool IsLoggedIn() const;
    void TryLogin(FriendOperationType placement);

    // Both are empty until the network has answered.
    const std::string& Name() const { return _name; }
    // In the form that pictures of players have in the game.
    const std::string& ImageUrl() const { return _imageUrl; }

protected:
    void Initialize() override;

private:
    Task<> Begin();
    Task<> LogIn();
    void WelcomeNewLogin();
    Task<> FetchProfile();

    Inject<EventBase> _events{this};
    Inject<IAccountOverlay> _pages{this};
    Inject<IZandorraIdService> _account{this};

    Task<> _login;
    std::string _newToken;  // of a login that nobody has heard of yet
    int64_t _newUserId = 0; // of whoever played when it came
    std::string _name, _imageUrl;
};

}
