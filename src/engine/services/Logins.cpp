/*
 * Three login services answer through Recorder, each under its own name, as in
 * "login.games.logout". A login sets the state that Query and the user's id and name depend on.
 */
#include "engine/services/Logins.h"

namespace Engine {

Task<ServiceAnswer> LoginService::Initialize()
{
    ServiceAnswer answer = co_await Recorder::AskLater("login." + _name + ".initialize");
    _isInitialized = answer.IsSuccess();
    co_return answer;
}

void LoginService::TellOpened()
{
    Recorder::Ask("login." + _name + ".opened");
}

Task<ServiceAnswer> LoginService::LogIn(std::vector<std::string> permissions)
{
    ServiceAnswer answer = co_await Recorder::AskLater("login." + _name + ".login", std::move(permissions));
    // A failed login also ends an earlier one. The flag is set before LOGGED_IN is told, so that
    // listeners already find the user's id.
    _isLoggedIn = answer.IsSuccess();
    if (_isLoggedIn && answer.text.empty())
        answer.text = _name + "-token";
    if (_isLoggedIn)
        LOGGED_IN.Invoke(answer.text);
    co_return answer;
}

void LoginService::LogOut()
{
    Recorder::Ask("login." + _name + ".logout");
    _isLoggedIn = false;
}

Task<ServiceAnswer> LoginService::Query(std::string path)
{
    ServiceAnswer answer = co_await Recorder::AskLater("login." + _name + ".query", {std::move(path)});
    // Logged in, this gives {"id":"1000","name":"Player"}; otherwise both values are empty.
    if (answer.IsSuccess() && answer.text.empty())
        answer.text = fmt::format(R"({{"id":"{}","name":"{}"}})", UserId(), UserName());
    co_return answer;
}

static LoginService network("network");
static LoginService device("device");
static LoginService games("games");

LoginService& Logins::Network()
{
    return network;
}

LoginService& Logins::Device()
{
    return device;
}

LoginService& Logins::Games()
{
    return games;
}

void Logins::Reset()
{
    // Assigned in place, so references that Network, Device and Games gave out stay valid.
    network = LoginService("network");
    device = LoginService("device");
    games = LoginService("games");
}

}
