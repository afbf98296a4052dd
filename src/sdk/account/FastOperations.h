#pragma once

#include "sdk/account/ZandorraIdServer.h"

namespace ZandorraSDK {

class AccountRequests;
class EventBase;
class IAccountOverlay;
class ZandorraIdAnalytics;
class ZandorraIdService;

ENUM(ZandorraIdResultType, (Success), (ZandorraIdInitRequired), (FacebookTokenIsNotValid),
    (ZandorraIdTokenExpired), (ServiceAlreadyLinkedToAnotherUser), (InternalServerError), (NetworkError),
    (ServiceNotLinkedToAnyAccount), (GooglePlayTokenIsNotValid), (UserAlreadyLoggedOut),
    (FacebookCloudUserCloseOverlay, 400));

// What the game can do with the account without its windows. After a success the account service has the new
// account.
class FastOperations final : public Manager {
public:
    using Result = ZandorraIdResultType;

    Task<Result> RestoreAccount(Secret sharedToken);
    Task<Result> FastLogout();

    // The overlay opens for a player whom no account is linked to yet.
    Task<Result> FastFacebookAuth(Secret facebookToken);
    // The same for the start of a cloud game, which has no account before.
    Task<Result> FacebookCloudGameAuth(Secret facebookToken);

    // A guest enters the account that the service is linked to.
    Task<Result> LinkFacebook(Secret facebookToken) { return Link("facebook", std::move(facebookToken)); }
    Task<Result> LinkGooglePlay(Secret authCode) { return Link("googleplay", std::move(authCode)); }

private:
    class Running;

    Task<Result> Auth(String serviceType, Secret facebookToken, Result ifNotSignedIn);
    Task<Result> Link(String serviceType, Secret serviceToken);

    bool CheckInitialized(std::string_view action, const String& serviceType = {});
    Result Fail(const ServerResult& answer, std::string_view action, const String& serviceType = {});

    Inject<ZandorraIdService> _service{this};
    Inject<ZandorraIdServer> _server{this};
    Inject<ZandorraIdAnalytics> _analytics{this};
    Inject<AccountRequests> _requests{this};
    Inject<EventBase> _events{this};
    Inject<IAccountOverlay> _overlay{this};
};

}
