/*
 * Sends the account requests to the server and applies the answers to the account on the device.
 * Signing in and entering a saved account meet in SwitchTo, which lets AskToSwitch question the
 * player, gets a missing token through Continue and ends in TakeOver. The other requests note
 * whose account it is before they wait, as another may be current when the answer comes. Calls
 * share the account from which the overlay was opened and the last login that failed.
 */
#include "sdk/account/AccountRequests.h"

#include "base/Text.h"
#include "sdk/account/IAccountOverlay.h"
#include "sdk/account/SocialLogins.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/events/EventBase.h"
#include "sdk/texts/Localization.h"

namespace ZandorraSDK {

void AccountRequests::Initialize()
{
    Manager::Initialize();
    _events->OVERLAY_OPENED.Add(this, [this] {
        _openingUserId = _service->GetAccountInternalUserId();
        _openingToken = _service->GetAccount()->token;
    });
    _events->OVERLAY_CLOSED.Add(this, &AccountRequests::GiveUpLogin);
    _events->TOKEN_CHANGED.Add(this, [this](const String&) {
        // A renewed token counts only while the account from which the overlay was opened is the
        // current one. After a switch the remembered token stays as it was.
        if (_openingUserId == _service->GetAccountInternalUserId())
            _openingToken = _service->GetAccount()->token;
    });
}

Task<ServerResponse<AuthResponseData>> AccountRequests::SubmitEmail(String email, AuthLinkToken linkToken)
{
    // Lower case from here on, so the server and the saved request get the same spelling.
    email = ToLower(email);
    auto answer = co_await _server->Auth(email, linkToken.value, _openingToken);
    if (!answer.IsError()) {
        // Saved only on success. SubmitCode later reads the link type from here, so a saved
        // request must exist when it is called.
        _storage->Change([&](ZandorraIdLocalData& data) {
            data.codeRequest = SavedCodeRequest{.requestId = answer.data.requestId,
                .email = email,
                .linkType = linkToken.serviceType,
                .linkToken = linkToken.value,
                .resendTime = answer.data.resendTime};
        });
    }
    co_return answer;
}

Task<SwitchResponse> AccountRequests::SubmitCode(String requestId, uint32_t code)
{
    // Copied before the wait, during which the saved request may be changed or forgotten.
    String linkType = _storage->Data().codeRequest->linkType; // by which he has just signed in, if any
    UserResponse answer = co_await _server->SubmitCode(requestId, code, bool(_twoStepListener));
    // After other errors the request stays, so that the player can enter the code again.
    if (answer.IsCodeExpiredError())
        ForgetCodeRequest();
    co_return co_await SwitchTo(std::move(answer), linkType);
}

void AccountRequests::ForgetCodeRequest()
{
    _storage->Change([](ZandorraIdLocalData& data) { data.codeRequest = {}; });
}

Task<SwitchResponse> AccountRequests::SignIn(std::string serviceType, Secret serviceToken)
{
    UserResponse answer = co_await AskAboutLogin(
        serviceType, _server->AuthService(serviceType, serviceToken, _openingToken, bool(_twoStepListener)));
    co_return co_await SwitchTo(std::move(answer), serviceType);
}

// Wraps a request that uses a login service and remembers the service if it fails. With an error
// code from the server, or with the overlay closed, the login is left at once. A request that was
// merely lost keeps it, so that the same user can be tried again until GiveUpLogin is called.
template <class Answer>
Task<Answer> AccountRequests::AskAboutLogin(std::string serviceType, Task<Answer> request)
{
    _lostLogin.clear(); // what was lost before is asked again
    Answer answer = co_await std::move(request);
    if (!answer.IsError())
        co_return answer;
    _lostLogin = serviceType;
    if (answer.internalClientError.Code || !IsOverlayOpen())
        GiveUpLogin(); // the player may want to try it as somebody else
    co_return answer;
}

void AccountRequests::GiveUpLogin()
{
    // The name is emptied as it is taken, so a second call does not name the same service again.
    _logins->SignOut(std::exchange(_lostLogin, {}));
}

Task<SwitchResponse> AccountRequests::EnterSavedAccount(String email)
{
    UserResponse answer =
        co_await _server->GetMyUser(_storage->Data().GetSavedEmailToken(email), AccountDetail::All);
    // Just the saved entry goes; SwitchTo still returns the error to the caller.
    if (answer.IsTokenExpiredError())
        _storage->Change([&](ZandorraIdLocalData& data) { data.RemoveSavedEmail(email); });
    co_return co_await SwitchTo(std::move(answer));
}

// Goes by what a successful answer carries. With a token the account can be entered once the
// player agrees. With only a continueToken the player is asked first, and Continue then fetches
// the token. With neither, no account belongs to the login, and the caller gets a linkToken to
// pass to SubmitEmail.
Task<SwitchResponse> AccountRequests::SwitchTo(UserResponse answer, String serviceType)
{
    SwitchResponse result{ServerResult(answer)};
    if (answer.IsError())
        co_return result;
    if (answer.data.token.empty() && answer.data.continueToken.empty()) {
        result.linkToken = {serviceType, answer.data.linkToken};
        co_return result;
    }
    if (!co_await AskToSwitch(answer.data)) {
        _logins->SignOut(serviceType); // the login is that of the other player
        // The result has neither an error nor isSwitched, which tells the caller that the switch
        // was declined.
        co_return result;
    }

    if (answer.data.token.empty()) {
        answer = co_await Continue(answer.data.continueToken);
        // An error code from the server is passed on. Other failures return the first answer's
        // result, without an error and not switched.
        if (answer.internalClientError.Code)
            co_return SwitchResponse{ServerResult(answer)};
        if (answer.IsError() || answer.data.token.empty())
            co_return result; // not as a lost request: the first one can't be sent again
    }
    TakeOver(answer.data, serviceType);
    result.isSwitched = true;
    co_return result;
}

// Repeats only a request that failed without an error code, and only while the overlay is open and
// the player wants to retry. Anything else goes back to SwitchTo as it is.
Task<UserResponse> AccountRequests::Continue(Secret continueToken)
{
    for (;;) {
        UserResponse answer = co_await _server->Continue(continueToken);
        bool isLost = answer.IsError() && !answer.internalClientError.Code;
        if (!isLost || !IsOverlayOpen() || !co_await _overlay->AskToRetry())
            co_return answer;
    }
}

// The service by which the new player has just signed in stays open.
void AccountRequests::TakeOver(const UserResponseData& answer, const String& serviceType)
{
    // Read before SwitchAccount replaces it. If the same player comes back, the logins to other
    // services stay.
    int64_t previousUserId = _service->GetAccountInternalUserId();
    _service->SwitchAccount(answer);
    if (previousUserId != _service->GetAccountInternalUserId())
        _logins->SignOutOfOthers(serviceType);
}

bool AccountRequests::IsOverlayOpen() const
{
    return _overlay && _overlay->IsOpen();
}

Task<bool> AccountRequests::AskToSwitch(UserResponseData target)
{
    // With the overlay closed, what the player has begun there is finished. Only a progress that the player
    // was to see first must not replace the player's own.
    if (!IsOverlayOpen())
        co_return !_twoStepListener;
    // Entering one's own account again leaves nothing behind, so the questions about purchases and
    // a guest's progress are skipped.
    bool isSamePlayer = target.internalUserId == _service->GetAccountInternalUserId();
    if (!isSamePlayer && !co_await AskToLeavePurchase())
        co_return false;
    if (_twoStepListener)
        co_return co_await AskToSync(target);
    // Only a guest who moves to a different account is warned; a registered account can be entered
    // again.
    bool leavesForGood = !isSamePlayer && !_service->GetAccount()->isRegistered;
    co_return !leavesForGood ||
        co_await _overlay->AskToContinue(_texts->GetText("WarningWindow.LeavesGuest"));
}

Task<bool> AccountRequests::AskToLeavePurchase()
{
    if (!_purchases->HasPendingPurchase())
        co_return true;
    co_return co_await _overlay->AskToContinue(_texts->GetText("WarningWindow.HasPendingPurchases"));
}

// Shows the player the progress in question before the switch. It asks the listener until there is
// progress to show, and gives up when the overlay closes or the player won't retry.
Task<bool> AccountRequests::AskToSync(UserResponseData target)
{
    // No token means that the answer brought just a continueToken. The progress is then asked for
    // with the present account's token instead of the target's.
    bool isUpgrade = target.token.empty();
    for (;;) {
        auto progress = co_await _twoStepListener->OnUserProgressRequired(
            isUpgrade ? _service->GetAccount()->token : target.token);
        // The overlay may have closed during the wait, and then there is nobody left to ask.
        if (!IsOverlayOpen())
            co_return false;
        if (progress)
            co_return co_await _overlay->AskToSync(
                {.email = target.email, .progress = *progress, .isUpgrade = isUpgrade});
        if (!co_await _overlay->AskToRetry())
            co_return false;
    }
}

Task<SwitchResponse> AccountRequests::PlayAsGuest()
{
    // Somebody who is a guest already counts as switched, without a request to the server.
    if (!_service->GetAccount()->isRegistered)
        co_return SwitchResponse{.isSwitched = true}; // by logging out a guest would lose everything
    if (!co_await AskToLeavePurchase())
        co_return SwitchResponse();

    ServerResult answer = co_await LogOut();
    // If logging out fails, the account stays, and so do its logins.
    if (!answer.IsError())
        _logins->SignOutOfOthers();
    co_return SwitchResponse{answer, !answer.IsError()};
}

Task<ServerResult> AccountRequests::LogOut()
{
    // A copy, because the account may change during the wait, while its id and address are needed
    // afterwards.
    Account left = *_service->GetAccount();
    UserResponse answer = co_await _server->LogOut();
    // The answer is applied only if the same account is still current. The recovery token is saved
    // under the old address, from which EnterSavedAccount can use it.
    if (!answer.IsError() && left.internalUserId == _service->GetAccountInternalUserId())
        _service->SetAccount(answer.data,
            [&](ZandorraIdLocalData& data) { data.AddSavedEmail(left.email, answer.data.recoveryToken); });
    co_return answer;
}

Task<ServerResult> AccountRequests::LoadAccount()
{
    int64_t userId = _service->GetAccountInternalUserId();
    // GetMissingDetail asks for everything if the record's cache version is not the newest, else
    // for the changes.
    UserResponse answer = co_await _server->GetMyUser(
        _service->GetAccount()->token, _service->GetAccount()->GetMissingDetail());
    // Turned into an error here, an answer about another user fails the next check and never
    // reaches the account.
    if (!answer.IsError() && userId != answer.data.internalUserId)
        answer.errorType = ServerResponseErrorType::ParseError; // it speaks of somebody else
    // This second look at the id is for a switch made while the request was under way.
    if (!answer.IsError() && userId == _service->GetAccountInternalUserId())
        _service->SetAccount(answer.data);
    co_return answer;
}

// Unlike LoadAccount, this accepts an answer with another user id. It still drops the answer if
// the current account has changed during the wait.
Task<ServerResult> AccountRequests::Reinit()
{
    int64_t userId = _service->GetAccountInternalUserId();
    UserResponse answer = co_await _server->Init(AccountDetail::All);
    if (!answer.IsError() && userId == _service->GetAccountInternalUserId())
        _service->TakeStart(answer.data);
    co_return answer;
}

Task<ServerResult> AccountRequests::LinkService(std::string serviceType, Secret serviceToken)
{
    // The edit below names this id, so it is meant for the account that asked and not for
    // whichever is current by then.
    int64_t userId = _service->GetAccountInternalUserId();
    auto request = _server->LinkService(serviceType, serviceToken);
    if (IsOverlayOpen()) // else the game asks, and knows what to do with its login
        request = AskAboutLogin(serviceType, std::move(request));
    auto answer = co_await std::move(request);
    if (!answer.IsError())
        _service->EditAccount(userId, [&](Account& account) { account.AddService(answer.data); });
    co_return answer;
}

Task<ServerResult> AccountRequests::UnlinkService(UserServiceData service)
{
    int64_t userId = _service->GetAccountInternalUserId();
    auto answer = co_await _server->UnlinkService(service);
    // The link and the login go only when the server has agreed; after an error both stay.
    if (!answer.IsError()) {
        _service->EditAccount(userId, [&](Account& account) {
            account.links.RemoveWhere([&](const auto& link) { return link == service; });
        });
        _logins->SignOut(service.type);
    }
    co_return answer;
}

Task<ServerResponse<DeleteAccountData>> AccountRequests::DeleteAccount(bool isFullDelete)
{
    int64_t userId = _service->GetAccountInternalUserId();
    auto answer = co_await _server->DeleteAccount(isFullDelete);
    // With a codeId nothing is set yet: the player has to enter the code, and ConfirmDeleteAccount
    // brings the date. Without one, a date in the answer means that the deletion is already
    // scheduled.
    if (!answer.IsError() && !answer.data.codeId && answer.data.deleteDate) {
        _service->EditAccount(userId, [&](Account& account) {
            account.destroyAccountData =
                DestroyAccountData{.deleteDate = answer.data.deleteDate, .isFullDelete = false};
        });
    }
    co_return answer;
}

Task<ServerResponse<DestroyAccountData>> AccountRequests::ConfirmDeleteAccount(int32_t codeId, uint32_t code)
{
    int64_t userId = _service->GetAccountInternalUserId();
    auto answer = co_await _server->ConfirmDeleteAccount(codeId, code);
    // Takes over the server's record whole, both the date and the extent of the deletion.
    if (!answer.IsError())
        _service->EditAccount(userId, [&](Account& account) { account.destroyAccountData = answer.data; });
    co_return answer;
}

Task<ServerResult> AccountRequests::CancelDeleteAccount()
{
    int64_t userId = _service->GetAccountInternalUserId();
    auto answer = co_await _server->CancelDeleteAccount();
    // The pending deletion is cleared only once the server has confirmed; after an error the
    // account still shows it.
    if (!answer.IsError())
        _service->EditAccount(userId, [](Account& account) { account.destroyAccountData = {}; });
    co_return answer;
}

}
