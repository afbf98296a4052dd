/*
 * Turns what happens to the account into analytics events, and keeps the core's stored copy of the
 * present account up to date. UpdateAccount takes each new state of the account and works out
 * whether the player is the same, the first or another one. OnOperationStart and OnOperationEnd
 * bracket a fast operation: in between, events are blocked and the former player's id is
 * remembered, so that UpdateAccount can save that player's data. The funnel events meet in Send,
 * the errors in OnError.
 */
#include "sdk/account/ZandorraIdAnalytics.h"

#include "sdk/core/CoreStorage.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

static String PlaceOf(AnalyticsWindowType window)
{
    switch (window) {
    case AnalyticsWindowType::GameWindow:
    case AnalyticsWindowType::LoginWindow:
        return "loginWindow";
    case AnalyticsWindowType::ProfileWindow:
        return "profileWindow";
    case AnalyticsWindowType::SettingsWindow:
        return "settingsWindow";
    case AnalyticsWindowType::SignOutWindow:
        return "signOutWindow";
    case AnalyticsWindowType::ApproveWindow:
        return {};
    }
    return {};
}

void ZandorraIdAnalytics::UpdateAccount(const Nested<Account>& account, const String& countryCode)
{
    // Both flags compare with the former account, so they must be worked out before _account is
    // replaced. The first account after the start is a new player but not another one.
    bool isNewPlayer = account && account->internalUserId != _account->internalUserId;
    bool isOtherPlayer = isNewPlayer && _account;
    _account = account;

    // Must run before data.current is overwritten below, or the former player's data would be
    // gone. If an operation starts with user 7 and account 9 arrives, the data of 7 is saved; the
    // id is then cleared, so a further update in the same operation doesn't save again.
    if (account && _previousUserId && _previousUserId != account->internalUserId) {
        _core->Change(&CoreLocalData::SavePreviousAccountData);
        _previousUserId = 0;
    }
    // Written on every update, since the token can change while the player stays the same.
    _core->Change([&](CoreLocalData& data) {
        data.current.token = account->token;
        data.current.userId = account->internalUserId;
    });
    // The same player with fresh data: the stored copy is renewed, but no session, install or
    // opening is reported.
    if (!isNewPlayer)
        return TellCore(*account);

    _analytics->RestartSessionIfNecessary();
    // Only when one player takes over from another. After a start there is no former account in
    // memory, and the data is kept.
    if (isOtherPlayer)
        _analytics->ClearAccountData();
    TellCore(*account);
    // A stored time of 0 means that no install was reported yet. Time and country are stored
    // before the event goes out, and as the time is kept, later players on this device don't count
    // as installs.
    if (_core->Data().installTime == 0) {
        _core->Change([&](CoreLocalData& data) {
            data.installTime = _clock->GetCurrentUnixTimeInt();
            data.installGeo = countryCode;
        });
        _analytics->Install();
    }
    _analytics->AppOpen();
    _analytics->StartLastActiveTimeUpdater();
}

void ZandorraIdAnalytics::TellCore(const Account& account)
{
    _core->Change([&](CoreLocalData& data) {
        data.current.registrationTime = account.createTimestamp;
        // An account without a login time is stored with 0.
        data.current.loginTime = account.loginTimestamp.value_or(0);
        data.current.mediaCampaign = account.mediaCampaign;
        data.current.mediaSource = account.mediaSource;
        data.current.trafficType = account.GetTrafficType();
    });
}

void ZandorraIdAnalytics::OnOperationStart()
{
    // UpdateAccount compares with this id to notice that the operation brought another player. An
    // id of 0 stands for none, and then nothing is saved.
    _previousUserId = _account->internalUserId;
    _analytics->SetEventsBlocked(true);
}

void ZandorraIdAnalytics::OnOperationEnd()
{
    // Without this, a change of player outside an operation would also save the former data.
    _previousUserId = 0;
    _analytics->SetEventsBlocked(false);
}

void ZandorraIdAnalytics::OnSignInCompleted(const String& trigger, bool isSuccess)
{
    // A player who has just signed in counts as registered whatever the account says at this
    // moment; after a failure the account decides.
    Send({"loginWindow", "signIn", trigger, {}, isSuccess}, isSuccess || _account->isRegistered);
}

void ZandorraIdAnalytics::OnWindowClickAction(
    AnalyticsWindowType window, const String& trigger, const String& gameName)
{
    SendOfAccount({PlaceOf(window), "click", trigger, gameName});
}

void ZandorraIdAnalytics::OnSignOutCompleted(AnalyticsWindowType window, bool isSuccess)
{
    // The status is the one after the attempt: no longer registered after a success, still
    // registered after a failure.
    Send({PlaceOf(window), "signOut", "ZID_off", {}, isSuccess}, !isSuccess);
}

void ZandorraIdAnalytics::SendOfAccount(const FunnelEvent& event)
{
    // Send reads the registration from the account, so clicks are dropped until there is one.
    if (_account)
        Send(event);
}

void ZandorraIdAnalytics::Send(const FunnelEvent& event, std::optional<bool> isRegistered)
{
    CustomParams params;
    params.Put("Place", event.place).Put("Action", event.action).Put("TriggerId", event.triggerId);
    // Source and result are left out when not given, so a missing result isn't mistaken for a
    // failed one.
    if (!event.triggerSource.IsNull())
        params.Put("TriggerSource", event.triggerSource);
    if (event.result)
        params.Put("Result", *event.result);
    params.Put("CurrentStatusZID", isRegistered.value_or(_account->isRegistered));
    _analytics->SendEvent("ZIDfunnel", params);
}

void ZandorraIdAnalytics::OnDeleteAccountRequestEvent(bool isFullDelete, bool isRegistered)
{
    _analytics->SendEvent("DeleteAccountRequest",
        CustomParams().Put("IsFullDelete", isFullDelete).Put("IsRegistered", isRegistered));
}

void ZandorraIdAnalytics::OnDeleteAccountCodeEvent(bool isFullDelete)
{
    _analytics->SendEvent("DeleteAccountCode", CustomParams().Put("IsFullDelete", isFullDelete));
}

void ZandorraIdAnalytics::Track(
    const ServerResult& result, std::string_view action, const String& serviceType)
{
    if (!result.IsError())
        return;
    // A server code decides first. Only without one is an unreadable answer told apart from a lost
    // connection: code 7 gives InternalServerError even if the error type is ParseError.
    int32_t code = result.internalClientError.Code;
    bool isUnreadable = result.errorType == ServerResponseErrorType::ParseError;
    OnError(action,
        code           ? ErrorEventType::InternalServerError
        : isUnreadable ? ErrorEventType::ResponseParseError
                       : ErrorEventType::NetworkError,
        serviceType, code);
}

// A success or a cancel by the player is no error and sends nothing. The service's own code goes
// along only with SocialSdkError.
void ZandorraIdAnalytics::Track(
    const SocialTokenResponse& response, std::string_view action, const String& serviceType)
{
    using enum SocialTokenResponseStatus;
    if (response.status == SocialSdkError)
        OnError(action, ErrorEventType::ThirdPartySdkError, serviceType, 0, response.errorCode);
    else if (response.status == NetworkError)
        OnError(action, ErrorEventType::NetworkError, serviceType);
    else if (response.status == InternalSdkError)
        OnError(action, ErrorEventType::InternalSdkError, serviceType);
}

void ZandorraIdAnalytics::OnError(std::string_view action, ErrorEventType type, const String& serviceType,
    int32_t serverCode, int64_t serviceCode)
{
    CustomParams params;
    params.Put("Action", action);
    if (!serviceType.IsNull())
        params.Put("Service", serviceType);
    params.Put("Error", int32_t(type));
    // Zero stands for no code, so neither parameter is ever sent as 0.
    if (serverCode)
        params.Put("ServerError", serverCode);
    if (serviceCode)
        params.Put("ThirdPartyError", serviceCode);
    _analytics->SendEvent("ZIDError", params);
}

}
