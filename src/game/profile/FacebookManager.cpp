/*
 * Signs the player in at the social network and fetches the name and the address of the picture. A
 * login comes in through the network's LOGGED_IN event, is kept in _newToken and is announced at
 * once, or after the account's pages have closed. The profile is fetched after an announced login,
 * and at the start when the player is still logged in.
 */
#include "game/profile/FacebookManager.h"

#include "app/helpers/PrefabPathProviderConfiguration.h"
#include "engine/services/Logins.h"
#include "framework/log/Log.h"
#include "sdk/account/IAccountOverlay.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/events/EventBase.h"

namespace Game {

static LoginService& Network()
{
    return Logins::Network();
}

void FacebookManager::Initialize()
{
    Manager::Initialize();
    // The token and the user's id are stored first because the news may have to wait. While the
    // pages are open, OVERLAY_CLOSED brings it to WelcomeNewLogin later.
    Network().LOGGED_IN.Add(this, [this](const std::string& token) {
        _newToken = token;
        _newUserId = _account->GetAccountInternalUserId();
        if (!_pages || !_pages->IsOpen())
            WelcomeNewLogin();
    });
    _events->OVERLAY_CLOSED.Add(this, &FacebookManager::WelcomeNewLogin);
    Begin();
}

// Whoever signs in on the account's pages may be another player, or be refused there. That is known when they
// have closed.
void FacebookManager::WelcomeNewLogin()
{
    // Taking the token out means that a login is announced once at most, and that closing the
    // pages without a new login does nothing. If the login came while user 7 was playing and user
    // 9 is there when the pages close, the token is dropped without an event.
    std::string token = std::exchange(_newToken, {});
    if (token.empty() || !IsLoggedIn() || _newUserId != _account->GetAccountInternalUserId())
        return;
    FB_LOGIN_SUCCESS.Invoke(token);
    FetchProfile();
}

// Connects to the network, where the player may still be logged in from an earlier start.
Task<> FacebookManager::Begin()
{
    if (!Network().IsInitialized()) {
        bool isReady = (co_await Network().Initialize()).IsSuccess();
        Log::Info(LogChannel::Game, "[FacebookManager] {}",
            isReady ? "Initialization success" : "Failed to Initialize the Facebook SDK");
    }
    if (Network().IsInitialized())
        Network().TellOpened();
    if (IsLoggedIn())
        co_await FetchProfile();
}

bool FacebookManager::IsLoggedIn() const
{
    return Network().IsLoggedIn();
}

void FacebookManager::TryLogin(FriendOperationType placement)
{
    // This check comes before the event, so taps during a running login aren't reported as further
    // attempts.
    if (!_login.IsDone())
        return; // the login is open already
    FB_TRY_CONNECT.Invoke(placement);
    _login = LogIn();
}

Task<> FacebookManager::LogIn()
{
    if (!Network().IsInitialized())
        co_await Network().Initialize();
    Log::Info(LogChannel::Game, "[FacebookManager] Login");
    // The answer serves only the log. The game hears of the login through LOGGED_IN.
    ServiceAnswer answer = co_await Network().LogIn({"public_profile", "email"});
    Log::Info(LogChannel::Game, "[FacebookManager] LoginCallback : {}",
        answer.IsSuccess()                       ? "logged in" // its text is the token
        : answer.code == LoginService::cancelled ? "cancelled"
                                                 : answer.text);
}

struct SocialProfile : Record {
    String Id;
    String Name;

    FIELDS(Record, FIELD(Id, "id"), FIELD(Name, "name"))
};

Task<> FacebookManager::FetchProfile()
{
    ServiceAnswer answer = co_await Network().Query("/me");
    if (!answer.IsSuccess())
        co_return;
    auto profile = FromJson<SocialProfile>(answer.text);
    // An incomplete profile is dropped as a whole, so name and picture change together and the
    // earlier ones stay.
    if (profile.Id.empty() || profile.Name.empty())
        co_return;
    _name = profile.Name;
    // For the id 42 the address ends in "/42/picture?type=large". The prefix in front is the one
    // by which PlayerInfoManager recognises a social picture.
    _imageUrl = fmt::format("{}{}/{}/picture?type=large", PrefabPathProviderConfiguration::avatarPrefix,
        ReadStartSettings().PictureUrl, profile.Id);
    FB_RECEIVE_PROFILE.Invoke();
}

}
