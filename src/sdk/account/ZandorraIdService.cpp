/*
 * Runs the current account from the start of the game to its deletion. The server's answers reach
 * the storage through SetAccount, which saves them and then has Announce tell the analytics, the
 * deletion timer and the events. Init loads the storage before it asks the server, since the
 * request and the checks use what is stored. Another player may sign in during a wait, so
 * AskServer and Refresh compare user ids before they take an answer over.
 */
#include "sdk/account/ZandorraIdService.h"

#include "base/Waits.h"
#include "engine/platform/App.h"
#include "sdk/account/FastOperations.h"
#include "sdk/account/SocialLogins.h"
#include "sdk/account/ZandorraIdAnalytics.h"
#include "sdk/core/CoreService.h"
#include "sdk/events/EventBase.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/udp/UdpService.h"
#include "sdk/updates/UpdateManager.h"

namespace ZandorraSDK {

static constexpr double deletionDelay = 60; // in seconds, for the server to do it first

void ZandorraIdService::Initialize()
{
    KitService::Initialize();
    _core->MEDIA_SOURCE_UPDATED.Add(this, &ZandorraIdService::TakeOverMediaSource);
    _udp->EVENT_RECEIVED.Add(this, [this](const UdpEvent& event) {
        if (event.id == UdpEventId::ZandorraIdReload && _isInitialized)
            Refresh();
    });
    App::PAUSE.Add(this, [this](bool isPaused) {
        _updates->SetBackgroundMode(isPaused);
        _udp->SetBackgroundMode(isPaused);
    });
}

Task<InitializerResult> ZandorraIdService::Init()
{
    if (!_isInitialized) {
        co_await _storage->Load();
        // The stored token is told before the server has answered. The 0 means that there was no
        // player before.
        Announce(0);

        const Secret& facebookToken = _coreStorage->Player.token;
        if (_settings->Arrangement == KitArrangement::CloudGame && !facebookToken.empty())
            co_return co_await InitWithFB(facebookToken);
        co_await InitServer();
    }
    // A failed request alone doesn't stop the start: with an account from the storage the game
    // goes on.
    if (!GetAccount())
        co_return {ErrorCode::NetworkError, "No connection"};
    if (!co_await _files->WriteOut())
        co_return {ErrorCode::InternalError, "The account can't be saved"}; // it would be lost with the game
    co_return {};
}

// The game may begin anew because its services refuse the player's token.
Task<InitializerResult> ZandorraIdService::ReInit()
{
    // Asks anew even after a successful start, unlike InitServer. An error doesn't show in the
    // result but stays in _start, so InitServer would ask again.
    _start = AskServer();
    co_await _start.Ended();
    co_return {};
}

// The token is taken by value, so the coroutine has its own copy while it waits, whatever happens
// to the core's.
Task<InitializerResult> ZandorraIdService::InitWithFB(Secret facebookToken)
{
    ZandorraIdResultType result = co_await _operations->FacebookCloudGameAuth(facebookToken);
    _isInitialized = bool(GetAccount());
    _analytics->UpdateAccount(GetAccount(), _countryCode);
    if (result == ZandorraIdResultType::FacebookCloudUserCloseOverlay)
        co_return {ErrorCode::FacebookCloudUserCloseOverlay};
    if (!_isInitialized)
        co_return {ErrorCode::NotInitialized, NameOf(result)};
    co_return {};
}

Task<UserResponse> ZandorraIdService::InitServer()
{
    // Callers share one request: while it runs or after it has succeeded they get the same task,
    // and a new one starts only after an error.
    if (!_start || (_start.IsDone() && _start.Result().IsError()))
        _start = AskServer();
    return _start;
}

Task<UserResponse> ZandorraIdService::AskServer()
{
    int64_t userId = GetAccountInternalUserId();
    UserResponse answer = co_await _server->Init(GetAccount()->GetMissingDetail());

    // A stored account is enough to count as initialized, also when the server can't be reached.
    _isInitialized |= !answer.IsError() || GetAccount();
    _analytics->Track(answer, "init");
    bool isSamePlayer = userId == GetAccountInternalUserId(); // or has another one signed in meanwhile?
    if (!answer.IsError() && isSamePlayer)
        TakeStart(answer.data);
    else if (GetAccount())
        _analytics->UpdateAccount(GetAccount(), _countryCode);
    co_return answer;
}

Task<bool> ZandorraIdService::Refresh()
{
    UserResponse answer = co_await _server->Init(AccountDetail::Changes);
    // An answer for another player is dropped, so a refresh doesn't switch accounts. The result is
    // still true then, because it tells only whether the server has answered.
    if (!answer.IsError() && answer.data.internalUserId == GetAccountInternalUserId())
        SetAccount(answer.data);
    co_return !answer.IsError();
}

void ZandorraIdService::SetAccount(const UserResponseData& answer, const Change& change)
{
    if (!answer.countryCode.IsNull())
        _countryCode = answer.countryCode;

    // Read before the change, which overwrites the stored account.
    int64_t previousUserId = GetAccountInternalUserId();
    _storage->Change([&](ZandorraIdLocalData& data) {
        Account& account = data.account.Edit();
        if (answer.cached) {
            account.token = answer.token;
            account.jsonWebToken = answer.jsonWebToken;
        } else {
            // The account that is left must be saved before the answer replaces it. A guest
            // without an address adds nothing, because AddSavedEmail ignores an empty one.
            if (IsDeleted(account))
                data.RemoveSavedEmail(account.email);
            else if (answer.internalUserId != previousUserId)
                data.AddSavedEmail(account.email, account.token); // for the player to enter again
            // Only the Account part is copied; the answer's continue, link and recovery tokens are
            // not stored.
            account = answer;
            account.cacheVersion = answer.isRegistered ? Account::newestCacheVersion : 0;
        }
        if (account.isRegistered && data.codeRequest->email == account.email)
            data.codeRequest = {}; // it was entered, but the answer got lost
        // Runs last, so it sees the new account, and inside the same Change, so both are saved at
        // once.
        if (change)
            change(data);
    });
    Announce(previousUserId);
}

// Whether the day has come for which the player has asked.
bool ZandorraIdService::IsDeleted(const Account& account) const
{
    int32_t deletion = account.destroyAccountData->deleteDate.value_or(0);
    // With a date of 1000 the account counts as deleted from second 1000 on, not at 999. Without a
    // date the value is 0 and the result false.
    return deletion > 0 && deletion <= _clock->GetCurrentUnixTimeInt();
}

void ZandorraIdService::TakeStart(const UserResponseData& answer)
{
    // A copy, because SetAccount overwrites the stored account and the comparisons below need the
    // old one.
    Account left = *GetAccount();
    bool isDeleted = IsDeleted(left);
    SetAccount(answer, [&](ZandorraIdLocalData& data) {
        bool isOther = data.account->internalUserId != left.internalUserId;
        // The flag is added to and not assigned, so a sign-out that the player hasn't seen yet
        // outlasts the next start. Leaving a guest or a deleted account doesn't count as one.
        data.isSignedOut |= isOther && left.isRegistered && !isDeleted;
    });
    if (left.internalUserId != GetAccountInternalUserId())
        _logins->SignOutOfOthers();
}

void ZandorraIdService::ForgetSignOut()
{
    _storage->Change([](ZandorraIdLocalData& data) { data.isSignedOut = false; });
}

void ZandorraIdService::SwitchAccount(const UserResponseData& answer)
{
    // Drops a pending code for any address, while SetAccount alone drops it only for the address
    // of the new account.
    SetAccount(answer, [](ZandorraIdLocalData& data) { data.codeRequest = {}; });
}

void ZandorraIdService::Announce(int64_t previousUserId)
{
    if (_isInitialized)
        _analytics->UpdateAccount(GetAccount(), _countryCode);
    ResetTimerOnDeleteAccount();
    // An id of 0 stands for no player, so two zeros don't make the same one.
    bool isSamePlayer = previousUserId && previousUserId == GetAccountInternalUserId();
    _events->TellToken(Token(), isSamePlayer);
}

void ZandorraIdService::EditAccount(int64_t userId, const std::function<void(Account& account)>& change)
{
    // The caller names the player the change is meant for; if another has signed in since, it is
    // dropped.
    if (!GetAccount() || userId != GetAccountInternalUserId())
        return;
    _storage->Change([&](ZandorraIdLocalData& data) { change(data.account.Edit()); });
    ResetTimerOnDeleteAccount();
}

void ZandorraIdService::TakeOverMediaSource()
{
    const CoreAccountData& core = _coreStorage->Data().current;
    EditAccount(GetAccountInternalUserId(), [&](Account& account) {
        account.mediaSource = core.mediaSource;
        account.mediaCampaign = core.mediaCampaign;
    });
    if (_isInitialized)
        _analytics->UpdateAccount(GetAccount(), _countryCode); // with the traffic type that follows from them
}

void ZandorraIdService::ResetTimerOnDeleteAccount()
{
    // The old timer is stopped first, so a date that was moved or taken back doesn't leave it
    // running. With a date 100 seconds ahead the wait is 160 seconds; with one that has passed it
    // is 60.
    Stop(_deletion);
    int32_t date = GetAccount()->destroyAccountData->deleteDate.value_or(0);
    if (date > 0)
        _deletion =
            Start(FinishDeletion(std::max(date - _clock->GetCurrentUnixTimeInt(), 0) + deletionDelay));
}

Routine ZandorraIdService::FinishDeletion(double delay)
{
    co_await RealSeconds(delay);
    UserResponse answer = co_await _server->Init(AccountDetail::All);
    if (answer.IsError()) {
        ZandorraDebug::LogError("ID", "the server doesn't say whether the account has been deleted");
        co_return;
    }
    // Compared before TakeStart, which stores the answer's id and would make the two equal.
    bool isDeleted = answer.data.internalUserId != GetAccountInternalUserId();
    TakeStart(answer.data);
    if (isDeleted)
        ACCOUNT_DELETED.Invoke();
}

}
