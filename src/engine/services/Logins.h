#pragma once

#include "base/Event.h"
#include "engine/services/Recorder.h"

namespace Engine {

// Signing in somewhere outside the game. The stand-in lets everybody in. Scripted for example by
// "login.network.login"; the text of a success is the token, that of a query its JSON.
class LoginService {
public:
    static constexpr int32_t cancelled = 5; // the code of a failure that the player chose

    Event<const std::string&> LOGGED_IN; // with the token, whoever has asked for it

    explicit LoginService(std::string name) : _name(std::move(name)) {}

    Task<ServiceAnswer> Initialize();
    bool IsInitialized() const { return _isInitialized; }

    void TellOpened(); // says that the app was opened, which the service counts

    Task<ServiceAnswer> LogIn(std::vector<std::string> permissions = {});
    void LogOut();
    bool IsLoggedIn() const { return _isLoggedIn; }

    // These are empty unless the player is logged in.
    std::string UserId() const { return _isLoggedIn ? "1000" : ""; }
    std::string UserName() const { return _isLoggedIn ? "Player" : ""; }
    Task<ServiceAnswer> Query(std::string path);

private:
    std::string _name;
    bool _isInitialized = false;
    bool _isLoggedIn = false;
};

namespace Logins {

LoginService& Network(); // the social network
LoginService& Device();  // the phone maker's own
LoginService& Games();   // its service for games, where the phone itself signs its player in

void Reset();

}

}
