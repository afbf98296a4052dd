/*
 * Runs account changes as coroutines that each end in one result code. FastLogout,
 * FastFacebookAuth and Link check that the account service is initialized and wait for InitServer
 * before they read the account; RestoreAccount needs just the check, and the cloud game login
 * neither. An account that the server sends back is handed to SwitchAccount, and an error goes
 * through Fail, which reports it and picks the result. A Running lives as long as each operation
 * and tells analytics of its start and end.
 */
#include "sdk/account/FastOperations.h"

#include "sdk/account/AccountRequests.h"
#include "sdk/account/IAccountOverlay.h"
#include "sdk/account/ZandorraIdAnalytics.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/events/EventBase.h"

namespace ZandorraSDK {

using enum ZandorraIdResultType;

// The time in which the game's own events are refused. It ends before the game hears of the result.
class FastOperations::Running {
public:
    // Made as the first local of an operation, it covers every way out. A coroutine destroys its
    // locals before whoever awaits it goes on, hence the order promised above. A copy would report
    // the end twice, so there is none.
    explicit Running(ZandorraIdAnalytics& analytics) : _analytics(&analytics)
    {
        analytics.OnOperationStart();
    }
    Running(const Running&) = delete;
    ~Running()
    {
        if (_analytics)
            _analytics->OnOperationEnd();
    }

private:
    Ref<ZandorraIdAnalytics> _analytics;
};

Task<FastOperations::Result> FastOperations::RestoreAccount(Secret sharedToken)
{
    Running running(*_analytics);
    if (!CheckInitialized("restore"))
        co_return ZandorraIdInitRequired;
    UserResponse answer = co_await _server->AuthBySharedToken(sharedToken);
    if (answer.IsError())
        co_return Fail(answer, "restore");
    _service->SwitchAccount(answer.data);
    co_return Success;
}

Task<FastOperations::Result> FastOperations::FastLogout()
{
    Running running(*_analytics);
    if (!CheckInitialized("fastLogOut"))
        co_return ZandorraIdInitRequired;
    if (UserResponse start = co_await _service->InitServer(); start.IsError())
        co_return Fail(start, "fastLogOut");
    // A guest has nothing to log out of, so no request is sent. The flag is read after InitServer,
    // which may have changed the account.
    if (!_service->GetAccount()->isRegistered)
        co_return UserAlreadyLoggedOut;
    ServerResult answer = co_await _requests->LogOut();
    co_return answer.IsError() ? Fail(answer, "fastLogOut") : Success;
}

Task<FastOperations::Result> FastOperations::FastFacebookAuth(Secret facebookToken)
{
    Running running(*_analytics);
    if (!CheckInitialized("fastAuth", "facebook"))
        co_return ZandorraIdInitRequired;
    if (UserResponse start = co_await _service->InitServer(); start.IsError())
        co_return Fail(start, "fastAuth", "facebook");
    co_return co_await Auth("facebook", facebookToken, ServiceNotLinkedToAnyAccount);
}

Task<FastOperations::Result> FastOperations::FacebookCloudGameAuth(Secret facebookToken)
{
    Running running(*_analytics);
    // The type given here reaches analytics and the overlay, while Auth names plain "facebook" to
    // the server.
    co_return co_await Auth("facebookcloudgame", facebookToken, FacebookCloudUserCloseOverlay);
}

Task<FastOperations::Result> FastOperations::Auth(
    String serviceType, Secret facebookToken, Result ifNotSignedIn)
{
    UserResponse answer =
        co_await _server->AuthService("facebook", facebookToken, _service->GetAccount()->token, false);
    if (answer.IsError())
        co_return Fail(answer, "fastAuth", serviceType);
    // A token means that an account is linked, and the player enters it at once. Without one the
    // answer's link token goes to the overlay, where the player can sign in by e-mail.
    if (!answer.data.token.empty()) {
        _service->SwitchAccount(answer.data);
        co_return Success;
    }

    IAccountOverlay& overlay = *_overlay;
    // The overlay leaves it to its caller to tell the other services, so both calls must stay
    // paired around the wait.
    _events->TellOverlayOpened();
    Task<bool> auth = overlay.ShowFastAuth({serviceType, answer.data.linkToken});
    // Result is read only if Ended gives true. An overlay that fails and one that the player
    // closes both lead to ifNotSignedIn.
    bool isSignedIn = co_await auth.Ended() && auth.Result();
    _events->TellOverlayClosed();
    co_return isSignedIn ? Success : ifNotSignedIn;
}

Task<FastOperations::Result> FastOperations::Link(String serviceType, Secret serviceToken)
{
    Running running(*_analytics);
    if (!CheckInitialized("customLink", serviceType))
        co_return ZandorraIdInitRequired;
    if (UserResponse start = co_await _service->InitServer(); start.IsError())
        co_return Fail(start, "customLink", serviceType);

    // A registered player keeps the present account and gets the service linked to it. A guest
    // goes the other way, into the account that the service already belongs to.
    if (_service->GetAccount()->isRegistered) {
        ServerResult answer = co_await _requests->LinkService(serviceType, serviceToken);
        co_return answer.IsError() ? Fail(answer, "customLink", serviceType) : Success;
    }
    UserResponse answer =
        co_await _server->AuthService(serviceType, serviceToken, _service->GetAccount()->token, false);
    if (answer.IsError())
        co_return Fail(answer, "customLink", serviceType);
    // No account belongs to the service: the guest stays in the present account, and nothing is
    // linked or created here.
    if (answer.data.token.empty())
        co_return ServiceNotLinkedToAnyAccount;
    _service->SwitchAccount(answer.data);
    co_return Success;
}

bool FastOperations::CheckInitialized(std::string_view action, const String& serviceType)
{
    if (!_service->IsInitialized())
        _analytics->OnError(action, ErrorEventType::InitRequired, serviceType);
    return _service->IsInitialized();
}

FastOperations::Result FastOperations::Fail(
    const ServerResult& answer, std::string_view action, const String& serviceType)
{
    _analytics->Track(answer, action, serviceType);
    // Code 0 means that the server gave no error code. That includes an answer that couldn't be
    // read: analytics reports it as a parse error, but the game gets NetworkError. Codes without a
    // case become InternalServerError.
    switch (answer.internalClientError.Code) {
    case 0:
        return NetworkError;
    case 6:
        return FacebookTokenIsNotValid;
    case 7:
        return ZandorraIdTokenExpired;
    case 9:
        return ServiceAlreadyLinkedToAnotherUser;
    case 20:
        return GooglePlayTokenIsNotValid;
    default:
        return InternalServerError;
    }
}

}
