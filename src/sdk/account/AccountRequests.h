#pragma once

#include "sdk/account/ZandorraIdServer.h"

namespace ZandorraSDK {

class EventBase;
class IAccountOverlay;
class IPurchasePlugin;
class ITwoStepRegistrationListener;
class Localization;
class SocialLogins;
class ZandorraIdLocalStorage;
class ZandorraIdService;

// The result of an attempt to enter another account.
struct SwitchResponse : ServerResult {
    bool isSwitched = false; // false without an error: the player had second thoughts, or see below
    AuthLinkToken linkToken; // of a login service that no account is linked to
};

// What the windows ask of the account server. Each request takes its answer over by itself: what has happened
// on the server counts here, too, even when the window is gone.
//
//     auto answer = co_await Send([this] { return _requests->SubmitCode(_id, _window->code->GetCode()); });
//     if (answer.isSwitched)
//         _overlay->Transition<SuccessfulConnectionState>();
//
// Before another account takes the place of the present one, the player is asked what there is to ask.
class AccountRequests final : public Manager {
public:
    // Signing in by e-mail. The device remembers the code request until the player has entered the code.
    Task<ServerResponse<AuthResponseData>> SubmitEmail(String email, AuthLinkToken linkToken = {});
    Task<SwitchResponse> SubmitCode(String requestId, uint32_t code);
    void ForgetCodeRequest();

    // Signs in with the token that SocialLogins has got.
    Task<SwitchResponse> SignIn(std::string serviceType, Secret serviceToken);

    // Enters an account that was left on this device. If its token has expired, it is forgotten.
    Task<SwitchResponse> EnterSavedAccount(String email);
    Task<SwitchResponse> PlayAsGuest();

    // Asks what has changed about the current account, for a page that is about to show it.
    Task<ServerResult> LoadAccount();
    // Gets whatever account the server has for this player, after it has called the token expired.
    Task<ServerResult> Reinit();

    // Leaves a registered account, which can be entered again from this device.
    Task<ServerResult> LogOut();

    Task<ServerResult> LinkService(std::string serviceType, Secret serviceToken);
    Task<ServerResult> UnlinkService(UserServiceData service);

    // Leaves the login service whose user the server has not heard of, as does closing the overlay. Until
    // then the same user may be tried again.
    void GiveUpLogin();

    // The answer tells whether a code is on its way, or the day is already set.
    Task<ServerResponse<DeleteAccountData>> DeleteAccount(bool isFullDelete);
    Task<ServerResponse<DestroyAccountData>> ConfirmDeleteAccount(int32_t codeId, uint32_t code);
    Task<ServerResult> CancelDeleteAccount();

protected:
    void Initialize() override;

private:
    template <class Answer> Task<Answer> AskAboutLogin(std::string serviceType, Task<Answer> request);
    Task<SwitchResponse> SwitchTo(UserResponse answer, String serviceType = {});
    Task<UserResponse> Continue(Secret continueToken);
    void TakeOver(const UserResponseData& answer, const String& serviceType);

    bool IsOverlayOpen() const;
    Task<bool> AskToSwitch(UserResponseData target);
    Task<bool> AskToLeavePurchase();
    Task<bool> AskToSync(UserResponseData target);

    Inject<ZandorraIdService> _service{this};
    Inject<ZandorraIdServer> _server{this};
    Inject<ZandorraIdLocalStorage> _storage{this};
    Inject<SocialLogins> _logins{this};
    Inject<EventBase> _events{this};
    Inject<Localization> _texts{this};
    Inject<IAccountOverlay> _overlay{this};
    Inject<ITwoStepRegistrationListener> _twoStepListener{this};
    Inject<IPurchasePlugin> _purchases{this};

    // The account from which the player opened the overlay: a guest's may go on under a new address, even
    // after a look at another one in between.
    int64_t _openingUserId = 0;
    Secret _openingToken;

    std::string _lostLogin; // the service that `GiveUpLogin` leaves; empty: none
};

}
