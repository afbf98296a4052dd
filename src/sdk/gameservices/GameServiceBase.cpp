/*
 * Runs the start of a backend service and turns each server answer into a GameResult. Init checks
 * the preconditions and shares one running start among its callers; RunInit calls the service's
 * PostInit, repeats it if the answer was lost, and begins again if the player has changed. Judge
 * sorts answers into success, refusal and server error, and Report passes failures on to the log,
 * the FAILED event and analytics.
 */
#include "sdk/gameservices/GameServiceBase.h"

#include "engine/net/Url.h"
#include "sdk/core/IAnalyticsService.h"
#include "sdk/gameservices/GameAvailabilityService.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

void GameServiceBase::Initialize()
{
    Manager::Initialize();
    _management->PLAYER_CHANGED.Add(this, &GameServiceBase::Reset);
}

// Without the hashes the next read of each scope asks for the full settings, not for changes
// against those of the earlier player.
void GameServiceBase::Reset()
{
    _settingsHashes = {};
    ResetService();
}

Task<GameResult> GameServiceBase::Init()
{
    if (!_management->IsInitialized())
        throw std::logic_error("GameServices init required");
    if (!_availability->IsAvailable(_info.name)) {
        ZandorraDebug::LogError(_info.Category(), "{} is not available", _info.name);
        // Counts as success, so a switched-off service doesn't fail its caller. `_isInitialized`
        // stays false, and a later Init can still start it.
        co_return {.Success = true};
    }
    if (_isInitialized) {
        ZandorraDebug::LogError(_info.Category(), "{} has been already initialized", _info.name);
        co_return {.Success = true};
    }
    // Callers that come during a start wait for the same one. One that is done but left the
    // service uninitialized has failed, and is replaced.
    if (!_start || _start.IsDone())
        _start = RunInit();
    co_return co_await _start;
}

Task<GameResult> GameServiceBase::ForceReinit()
{
    if (!_isInitialized)
        throw std::logic_error(fmt::format("{} init required", _info.name));
    // Has to be cleared before Init, which would otherwise stop at its check for a second
    // initialization. Reset doesn't touch it.
    _isInitialized = false;
    Reset();
    co_return co_await Init();
}

Task<GameResult> GameServiceBase::RunInit()
{
    int64_t userId = _management->UserId();
    GameResult result = co_await PostInit();
    // At most three calls in all. Refusals and answers for an earlier player aren't lost, so they
    // end the loop at once.
    for (int32_t repeats = 0; result.IsLost && repeats < 2; ++repeats)
        result = co_await PostInit(); // it only reads, so it may be repeated

    if (userId != _management->UserId()) // who has come meanwhile waits for the same start
        co_return co_await RunInit();
    _isInitialized = result.Success;
    if (result.Success) {
        ZandorraDebug::LogDebug(_info.Category(), "{} initialized", _info.name);
        INITIALIZED.Invoke();
    }
    co_return result;
}

GameResult GameServiceBase::Judge(
    const ServerResult& answer, int64_t userId, std::string_view trigger, const String& subject)
{
    // Not marked as lost, so RunInit doesn't repeat the call but goes on to its own check of the
    // player.
    if (userId != _management->UserId())
        return {.ServerError = GameServerError::NetworkError}; // the answer is for whoever played before
    // 304 answers a request that carried a known hash. It is a success without data, and
    // ReadSettings then keeps the hash it has.
    bool isUnchanged = answer.httpStatusCode == 304;
    if (!answer.IsError() || isUnchanged)
        return {.Success = true};

    bool isRefused = answer.httpStatusCode == 400;
    // With FriendsError, a 400 with code -2 is reported as FriendOperationResultSelf and returned
    // as Refusal -2. Reading settings has no refusals of this kind, so a 400 there goes on as a
    // server error.
    if (isRefused && trigger != settingsTrigger) {
        int32_t refusal = answer.internalClientError.Code;
        Report(trigger, _errors.NameOf(refusal), subject);
        return {.Refusal = refusal};
    }
    bool isReached = isRefused || answer.errorType != ServerResponseErrorType::NetworkError;
    GameServerError error = isReached ? GameServerError::InternalServerError : GameServerError::NetworkError;
    Report(trigger, NameOf(error), subject);
    return {.ServerError = error, .IsLost = answer.IsLost()};
}

void GameServiceBase::Report(std::string_view trigger, std::string_view error, const String& subject)
{
    ZandorraDebug::LogError(_info.Category(), "{} ends with {}", trigger, error);
    FAILED.Invoke(trigger, error);
    // The log and FAILED get every failure that comes here; the analytics event is left out for
    // settings and for services that don't report errors.
    if (!_info.reportsErrors || trigger == settingsTrigger)
        return;
    NtpTime time = _clock->GetTime();
    CustomParams params;
    params.Put("Trigger", trigger)
        .Put("Error", error)
        .Put("NtpTime", time.dateTime.ToString("yyyy-MM-dd HH:mm:ss.fff"))
        .Put("OsPlatform", int32_t(_settings->GetPlatformSettings().platform))
        .Put("NtpTimeReliable", time.isReliable);
    Describe(params, subject);
    _analytics->SendEvent(fmt::format("{}Error", _info.name), params);
}

// For the scope "shop" this gives "Settings/shop", and once a hash "a1" is known
// "Settings/shop?hash=a1". Both parts are escaped, so characters such as "&" or "/" in them can't
// change the address.
std::string GameServiceBase::SettingsPath(std::string_view scope) const
{
    std::string path = fmt::format("Settings/{}", EscapeUrlData(scope));
    const String& hash = _settingsHashes.Get(scope);
    return hash.empty() ? path : path + "?hash=" + EscapeUrlData(hash);
}

}
