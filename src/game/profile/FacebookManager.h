#pragma once

#include "base/Enum.h"
#include "base/Event.h"
#include "framework/Manager.h"

namespace Game {

// What has become of the player's friends, or where he wanted to find those of the social network.
ENUM(FriendOperationType, (TryConnectFbFromInviteFriends, -3), (TryConnectFbFromFriends),
    (TryConnectFbFromProfile), (ConnectFb), (Unfriend), (AddFriend), (AddFriendDeepLink), (AcceptRequest),
    (SendRequest), (RejectRequest));

// The player at the social network, where he has friends, a name and a picture.
class FacebookManager : public Manager {
public:
    Event<FriendOperationType> FB_TRY_CONNECT;
    Event<const std::string&> FB_LOGIN_SUCCESS; // with the token
    Event<> FB_RECEIVE_PROFILE;

    bool IsLoggedIn() const;
    void TryLogin(FriendOperationType placement);

    // Empty until they have come.
    const std::string& Name() const { return _name; }
    const std::string& ImageUrl() const { return _imageUrl; } // as a player's picture in the game is called

protected:
    void Initialize() override;

private:
    Task<> Begin();
    Task<> LogIn();
    Task<> FetchProfile();

    Task<> _login;
    std::string _name, _imageUrl;
};

}
