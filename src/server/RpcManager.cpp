/*
 * Opens and closes the game's connection to its services, numbers the player's moves and judges
 * the answers. `Connect` fixes the player and the token, which the transport asks for again
 * through `RefreshToken`. `Announce` tells listeners of a move and `Follow` of its outcome.
 * `ProcessResponse` remembers the newest answer, from which `GiveUp` derives the reason when it
 * closes the connection through `ShowError`.
 */
#include "server/RpcManager.h"

#include "base/DateTime.h"
#include "base/WithoutSecrets.h"
#include "engine/assets/ContentFolder.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "framework/log/Log.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

RECORD(SettingsFile, Record, (RpcSettings) Rpc);

RpcManager::RpcManager()
{
    SettingsFile file{.Rpc = FromJson<RpcSettings>(Files::Read(ContentFolder() + "/Rpc/RpcSettings.json"))};
    if (const std::string& path = App::SettingsFile(); !path.empty())
        ReadJson(Files::Read(path), &file, valueType<SettingsFile>); // keeps what it leaves out
    Settings = file.Rpc;
}

const RpcHosts& RpcManager::Hosts() const
{
    ReleaseStage stage = App::Build().stage;
    return stage == ReleaseStage::Production ? Settings.Production
           : stage == ReleaseStage::Stage    ? Settings.Stage
                                             : Settings.Develop;
}

void RpcManager::Connect(RpcConfig config, Secret token)
{
    _config = config;
    _userId = _account ? _account->GetAccountInternalUserId() : 0;
    _token = std::move(token);
    // Replaces both together, since a token belongs to its player. `RefreshToken` then keeps this
    // token as long as another account is signed in.
    if (_override)
        std::tie(_userId, _token) = *_override;
    _transport.RetryLimit = _config.RetryLimit;
    _transport.RedirectLimit = _config.RedirectLimit;
    _isConnected = true;
}

// The token of the player who was connected, not of one who has signed in meanwhile.
Secret RpcManager::RefreshToken()
{
    // Thrown into the transport's loop, this ends a request that would otherwise be repeated after
    // the connection has closed.
    if (!_isConnected)
        throw Cancelled();
    if (_account && _account->GetAccountInternalUserId() == _userId)
        _token = _account->JsonWebToken();
    return _token;
}

void RpcManager::ShowError(RpcNetworkState state)
{
    // Closing comes before the event, so listeners already see `IsConnected` as false, and a
    // second failure raises no second event.
    if (!std::exchange(_isConnected, false))
        return;
    Log::Info(LogChannel::Net, "OnNetworkStateChanged: {}", NameOf(state));
    SHOW_ERROR.Invoke(state);
}

void RpcManager::GiveUp(RpcNetworkState ifRefused)
{
    // The order matters: a refusal that could be read comes first, whatever its status. A 400
    // without readable error data ends as ServerNotReachable, as a 503 does.
    ShowError(_newest.ResponseErrorData ? ifRefused
              : _newest.RpcCode == 0    ? RpcNetworkState::NetworkNotReachable
              : _newest.RpcCode == 401  ? RpcNetworkState::Unauthorized
                                        : RpcNetworkState::ServerNotReachable);
}

RpcMove RpcManager::Announce(Poly<Record> request, Poly<RpcPayload> payload)
{
    if (_isConnected)
        BEFORE_MOVE.Invoke(request);
    // The number is taken after BEFORE_MOVE, so a move that a listener announces there gets the
    // lower one. Numbers go up even while the connection is closed.
    RpcMove move{++_lastMove, std::move(request), std::move(payload)};
    // Asked again, because a listener of BEFORE_MOVE may have closed the connection.
    if (_isConnected)
        SENDING.Invoke(move);
    return move;
}

Task<> RpcManager::Follow(
    RpcMove move, RequestKind kind, Task<bool> succeeds, std::function<Poly<Record>()> getAnswer)
{
    bool isDone = co_await succeeds;
    // Comes before the events, so that their listeners find `LastAnswered` up to date. A failed
    // move counts as answered, too, or `IsAhead` would stay true.
    GoOnAfter(move.Number);
    if (isDone) {
        move.Answer = getAnswer();
        co_return ANSWERED.Invoke(move);
    }
    FAILED.Invoke(move);
    // SyncError is shown only if the newest answer is a readable refusal; otherwise `GiveUp`
    // chooses by the status.
    if (kind == RequestKind::Vital)
        GiveUp(RpcNetworkState::SyncError);
}

void RpcManager::PrepareRequest(WebQuery& request)
{
    request.headers.Set("CorrelationId", NewGuid()); // by which a service knows a second attempt
    request.headers.Set("X-Time", fmt::to_string(_clock->GetTime().dateTime.ToUnixMilliseconds()));
}

static bool IsFine(const WebAnswer& response)
{
    // 304 is fine here, although `IsDecision` doesn't count it as a decision.
    return (response.status >= 200 && response.status < 300) || response.status == 304;
}

static void LogAnswer(const WebQuery& request, const WebAnswer& response)
{
    // Asked first, to spare the formatting and masking of bodies that nobody would read.
    if (!Log::IsWritten(LogChannel::Net, IsFine(response) ? LoggerLevelType::Info : LoggerLevelType::Error))
        return;
    std::string text = fmt::format("url: {} \npost data: {} \nresponse code: {} \ndata: {}", request.url,
        WithoutSecrets(request.body), response.status,
        response.body ? WithoutSecrets(*response.body).ToString() : response.error);
    if (IsFine(response))
        return Log::Info(LogChannel::Net, text);

    Log::Error(LogChannel::Net, text);
    if (response.headers)
        Log::Info(LogChannel::NetHeaders, "Headers:");
    for (const auto& [name, value] : response.headers.value_or(WebHeaders()))
        Log::Info(LogChannel::NetHeaders, "> {}: {}", name, value);
}

static std::optional<RpcResponseErrorData> ReadRefusal(const WebAnswer& response)
{
    if (response.status != 400 || !response.body)
        return {};
    try {
        auto refusal = FromJson<std::optional<RpcResponseErrorData>>(ByteView(*response.body).Text());
        if (refusal) // the answer's own line hides its code, which might be one for signing in
            Log::Warning(LogChannel::Net, "Refused with code {}: {} {}", refusal->Code, refusal->Alias,
                refusal->Reason);
        return refusal;
    } catch (const JsonError& error) {
        Log::Warning(LogChannel::Net, error.what());
        return {};
    }
}

void RpcManager::ProcessResponse(const WebQuery& request, const WebAnswer& response)
{
    LogAnswer(request, response);
    // Successes replace it as well, so `GiveUp` judges by whichever answer came last. It is set
    // before ON_ERROR, whose listeners get this very object.
    _newest = {response.status, response.error, request.url, ReadRefusal(response)};
    if (!IsFine(response) && response.result != WebResult::DataError) // whoever asked for that can judge it
        ON_ERROR.Invoke(_newest);
}

}
