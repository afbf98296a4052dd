/*
 * Collects console lines in a buffer and posts them in batches from a routine that looks at the
 * buffer once a frame. `Lines` stands between the threads that write and the routine that sends,
 * and one mutex guards all it holds. A batch is taken out before it is sent and put back in front
 * if sending fails, so the order of the lines survives. `Dispose` closes the buffer but leaves it
 * in place, since a writer may still hold it.
 */
#include "sdk/log/ServerLogs.h"

#include "base/SharedEvent.h"
#include "base/Waits.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/core/CoreStorage.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/requests/Requester.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/time/INtpTimer.h"

#include <mutex>

namespace ZandorraSDK {

static constexpr const char* category = "SERVER_LOGS";
static constexpr int32_t mostRefusals = 5; // of one batch

namespace {

struct ServerLogsMessageData : Record {
    int64_t timestamp = 0; // in milliseconds since 1970
    String message;
    int32_t severity = 0;
    String callStack;

    FIELDS(Record, FIELD(timestamp, "t"), FIELD(message, "m"), FIELD(severity, "s"), FIELD(callStack, "c"))
};

struct ServerLogsRequestData : Record {
    int32_t applicationId = 0;
    int64_t userId = 0;
    String deviceId;
    String sessionId; // missing between sessions
    List<ServerLogsMessageData> serverLogsMessages;

    FIELDS(Record, FIELD(applicationId, "a"), FIELD(userId, "u"), FIELD(deviceId, "d"),
        FIELD(sessionId, "#", leftOutWhenNull), FIELD(serverLogsMessages, "l"))
};

}

// Lines that were written and not yet sent, for any thread. If there is no room, the newest lines are
// dropped.
class ServerLogs::Lines {
public:
    Lines(const INtpTimer& timer, size_t limit) : _clock(&timer), _limit(limit) {}

    void Add(std::string_view text, std::string_view stack, LineKind kind)
    {
        std::lock_guard lock(_mutex);
        // The clock is tested under the same lock that `Close` takes, so once `Close` has returned
        // no `Add` can still be using it.
        if (!_clock || _messages.size() >= _limit)
            return;
        ServerLogsMessageData& message = _messages.emplace_back();
        message.timestamp = _clock->GetTime().dateTime.ToUnixMilliseconds();
        message.message = text;
        message.severity = int32_t(kind);
        // Plain lines go without their call stack, which keeps the batches small.
        if (kind != LineKind::Log)
            message.callStack = stack;
    }

    List<ServerLogsMessageData> Take()
    {
        std::lock_guard lock(_mutex);
        return std::exchange(_messages, {});
    }

    void PutBack(List<ServerLogsMessageData> messages)
    {
        std::lock_guard lock(_mutex);
        // The returned lines are older and go first; the cut then hits the end. With a limit of 5,
        // 4 returned and 3 new lines make 7, and the last 2 new ones go.
        messages.insert(messages.end(), _messages.begin(), _messages.end());
        messages.resize(std::min(messages.size(), _limit));
        _messages = std::move(messages);
    }

    // Takes no more lines, because the clock that dates them is about to go.
    void Close()
    {
        std::lock_guard lock(_mutex);
        _clock = nullptr;
    }

private:
    std::mutex _mutex;
    const INtpTimer* _clock;
    size_t _limit;
    List<ServerLogsMessageData> _messages;
};

Task<InitializerResult> ServerLogs::Init()
{
    // An existing `_lines` means that an earlier call has already subscribed and started the
    // routine; a second one would send in parallel.
    if (!_settings->IsServerLogEnabled || _lines)
        co_return {};
    _lines = std::make_shared<Lines>(*_clock, _settings->MaxServerLogBufferSize);
    // The lambda holds its own `shared_ptr`, not `this`, so a line written from another thread
    // finds the buffer alive even if the service is gone.
    Console::Lines().Add(this, [lines = _lines](std::string_view text, std::string_view stack,
                                   LineKind kind) { lines->Add(text, stack, kind); });
    Start(SendLines());
    co_return {};
}

void ServerLogs::Dispose()
{
    // There is no buffer if the settings left the log switched off.
    if (_lines)
        _lines->Close();
}

Routine ServerLogs::SendLines()
{
    // A line for each request would be one more to send.
    KitServer server{.address = _settings->Hosts().Logs, .category = category, .isLogged = false};
    // `continue` also passes through `NextFrame`, so no path through the loop spins without giving
    // up the frame.
    for (int32_t refusals = 0;; co_await NextFrame()) {
        int64_t userId = _account ? _account->GetAccountInternalUserId() : 0;
        // Checked before `Take`, so that lines stay in the buffer until there is a user to send
        // them for.
        if (userId == 0)
            continue;
        auto messages = _lines->Take();
        if (messages.empty())
            continue;
        ServerLogsRequestData request{.applicationId = _settings->ApplicationId,
            .userId = userId,
            .deviceId = _core->Data().deviceId,
            .sessionId = _core->Data().current.sessionId,
            .serverLogsMessages = messages};
        auto answer = co_await _requester->Post<Json>(server, "v1/log", request);
        // Counts refusals in a row. Any other outcome, even another kind of error, sets it back to
        // 0.
        refusals = answer.IsRefused() ? refusals + 1 : 0;
        if (!answer.IsError())
            continue;
        // Refusals 1 to 4 put the lines back; the 5th drops them, so that a batch the server won't
        // accept can't block later lines for good.
        if (refusals < mostRefusals) {
            _lines->PutBack(std::move(messages));
        } else {
            refusals = 0;
            ZandorraDebug::LogError(category, "{} lines are dropped: the server answers {} again and again",
                messages.size(), answer.httpStatusCode);
        }
        co_await RealSeconds(5);
    }
}

}
