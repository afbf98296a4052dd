/*
 * Collects error lines from the console, refusals of services and errors of the sync, and sends
 * them as analytics events. A console line may come from another thread, so it is posted on and
 * reaches OnError later. OnError hands it to the crash reports, applies the limit and the filters,
 * and queues an event. Flush empties the queue once the kit is initialized. Refusals and sync
 * errors skip the queue and the limit.
 */
#include "features/analytics/ErrorAnalytics.h"

#include "app/states/AppStateManager.h"
#include "base/MainLoop.h"
#include "base/SharedEvent.h"
#include "features/analytics/BackOffice.h"
#include "features/analytics/external/CrashReportManager.h"
#include "game/board/GameStateManager.h"
#include "sdk/core/SystemDataManager.h"
#include "server/RpcManager.h"
#include "server/sync/GameSyncManager.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// Cuts off the header of a log line: the time in it would make each error a different one.
static std::string WithoutHeader(std::string_view line)
{
    constexpr std::string_view end = "]</b>: ";
    // "[10:15]</b>: No file" becomes "No file". A line without the mark is kept whole.
    size_t header = line.find(end);
    return std::string(header == line.npos ? line : line.substr(header + end.size()));
}

void ErrorAnalytics::Initialize()
{
    Manager::Initialize();
    auto tell = Guard(this, [this](const char* type, const std::string& text) { OnError(type, text); });
    // This is called on whatever thread has written the line.
    Console::Lines().Add(
        this, [tell, isReporting = _isReporting](std::string_view text, std::string_view, LineKind kind) {
            bool isError = kind == LineKind::Error || kind == LineKind::Exception;
            // The thread is checked first, so the flag is read on the main thread alone. It has to
            // be read now, since it is cleared again by the time a posted call runs. The text is
            // copied for the same reason: the view may not outlive this call.
            if (isError && !(MainLoop::IsMainThread() && *isReporting))
                Post([tell = tell, type = kind == LineKind::Error ? "Error" : "Exception",
                         line = WithoutHeader(text)]() mutable { tell(type, line); });
        });
    _zandorra->INITED.Add(this, [this](bool) { Flush(); });
    _rpc->ON_ERROR.Add(this, &ErrorAnalytics::OnRefused);
    _sync->ERROR.Add(this, [this](const GameSyncErrorData& error) {
        _backOffice->Send(SyncErrorEvent{.SyncType = NameOf(error.Type), .Reason = error.Reason});
    });
}

void ErrorAnalytics::OnError(const char* type, const std::string& text)
{
    _crashes->NotifyError(text); // without the limit, which is for analytics only
    constexpr int32_t usualLimit = 10;
    const AnalyticsConfig& config = _backOffice->Config();
    // A limit below 1 in the config means the usual one, not silence.
    int32_t limit = config.MaxErrorsPerSession < 1 ? usualLimit : config.MaxErrorsPerSession;
    auto isIn = [&](const String& filter) { return text.find(filter) != text.npos; };
    if (_backOffice->IsDisabled<ClientErrorEvent>() || _count >= limit ||
        std::ranges::any_of(config.ErrorDisabledFilters, isIn))
        return;
    // Queued errors count too, so the limit also holds before the kit is ready.
    ++_count;

    auto name = [](const State& state) { return state ? String(state.Name()) : String("null"); };
    // The surroundings are noted now, because the event may wait in the queue while the player
    // moves on. Without a window, the popup is named.
    WindowId window = _windows->CurrentWindowId();
    _errors.push_back({.ErrorType = type,
        .Reason = text,
        .ConnectType = _system->CreateAnalyticsSystemData().network,
        .AppState = name(_appStates->Current()),
        .GameState = name(_states->Current()),
        .Window = NameOf(window == WindowId::Undefined ? _windows->CurrentPopupId() : window)});
    Flush();
}

void ErrorAnalytics::Flush()
{
    if (!_zandorra->IsInited())
        return;
    *_isReporting = true;
    // The queue is emptied before the first event is sent, so a nested call can't send the same
    // errors again.
    for (const ClientErrorEvent& error : std::exchange(_errors, {}))
        _backOffice->Send(error);
    *_isReporting = false;
}

void ErrorAnalytics::OnRefused(const RpcErrorData& error)
{
    if (error.RpcCode == 0)
        return; // there was no answer
    RpcErrorEvent event{.Url = error.Url, .Code = error.RpcCode, .Reason = error.RpcError};
    if (const auto& refusal = error.ResponseErrorData) {
        event.Alias = refusal->Alias;
        // A refusal without a reason still gets a readable one from its code, such as "Error code:
        // 42".
        event.Reason =
            refusal->Reason.empty() ? String(fmt::format("Error code: {}", refusal->Code)) : refusal->Reason;
    }
    _backOffice->Send(event);
}

}
