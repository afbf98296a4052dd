/*
 * Carries events to the server in two lanes, each with its own queue, batch, pause and count of
 * refusals. On a device, Add puts the JSON into the queue, SendAllEvents starts Send for each lane
 * that is free, and NextBatch cuts batches from the front of the queue. Events leave the queue
 * when the server has taken them, or when it has refused them too often. In other arrangements
 * SendAtOnce posts the event directly and uses the queue only after a failure. Nothing is sent
 * from a queue until Load has set _isLoaded.
 */
#include "sdk/analytics/EventSender.h"

#include "base/ByteText.h"
#include "base/Hash.h"
#include "base/Utf8.h"
#include "sdk/core/NativeCalls.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/settings/UserAgent.h"
#include "sdk/settings/ZandorraSettings.h"

namespace ZandorraSDK {

static constexpr int32_t mostRefusals = 5;
static constexpr int32_t mostNativeEvents = 10'000;

// The part of a queued event that a batch needs.
struct QueuedEvent : Record {
    Secret currentToken;
    int64_t currentUserId = 0;
    Json eventBody;

    // The keys are those that AnalyticsEventData writes. The body stays plain JSON, since a batch
    // only passes it on.
    FIELDS(Record, FIELD(currentToken, "current_token"), FIELD(currentUserId, "current_uid"),
        FIELD(eventBody, "event_json"))
};

Task<> EventSender::Load()
{
    if (_settings->Arrangement == KitArrangement::Device) {
        co_await _events.queue.Load(*_files);
        co_await _globalEvents.queue.Load(*_files);
    }
    _isLoaded = true;
    SendAllEvents();
    // The library's copies go only after the files are written out. If that fails, they stay there
    // and aren't lost.
    if (_hasNativeEvents && co_await _files->WriteOut()) {
        Native::DeleteAllEvents();
        Native::DeleteAllGlobalEvents();
    }
}

// Call this before Start: Load looks at _hasNativeEvents only once, and without it the library's
// copies would not be deleted.
void EventSender::TakeOverNativeEvents()
{
    for (String& event : Native::GetNextEvents(mostNativeEvents))
        _events.queue.Add(std::make_shared<const std::string>(std::move(event)));
    if (_settings->IsGlobalAnalyticsEnabled) {
        for (String& event : Native::GetNextGlobalEvents(mostNativeEvents))
            _globalEvents.queue.Add(std::make_shared<const std::string>(std::move(event)));
    }
    _hasNativeEvents = true;
}

void EventSender::Add(const AnalyticsEventData& event, bool isGlobal)
{
    isGlobal &= _settings->IsGlobalAnalyticsEnabled;
    if (_settings->Arrangement != KitArrangement::Device) {
        SendAtOnce(_events, event);
        if (isGlobal)
            SendAtOnce(_globalEvents, event);
        return;
    }
    auto text = std::make_shared<const std::string>(ToJson(event));
    _events.queue.Add(text);
    if (isGlobal)
        _globalEvents.queue.Add(text);
    SendAllEvents();
}

void EventSender::SendAllEvents()
{
    for (Lane* lane : {&_events, &_globalEvents}) {
        bool isWanted = lane == &_events || _settings->IsGlobalAnalyticsEnabled;
        // A lane has one Send at a time, because Send relies on its batch matching the front of
        // the queue.
        if (_isLoaded && isWanted && lane->sending.IsDone() && lane->ban.IsFinished())
            lane->sending = Send(*lane);
    }
}

Task<> EventSender::Send(Lane& lane)
{
    // A batch that is left from a failed attempt goes first, and only then is a new one cut.
    while (lane.batch || (lane.batch = NextBatch(lane.queue))) {
        lane.batch->currentTimeStamp = DateTime::UtcNow().ToUnixSeconds();
        auto answer = co_await Post(lane, TokenOf(*lane.batch), Json::Of(*lane.batch));
        // An error normally ends the attempt and keeps the batch. When CountRefusal gives up on
        // it, the code goes on below as if it had been taken, so that the next batch gets its
        // turn.
        if (answer.IsError() && !CountRefusal(lane, answer)) {
            // With settings of 10 and 60, failures in a row pause the lane for 10, 20, 40 and then
            // 60 seconds each time.
            lane.ban.Increase(_settings->InitialEventTimerOffset, _settings->MaxEventTimerOffset);
            ZandorraDebug::LogError(
                "ANALYTICS", "Error. Some events have not been sent! Check server and internet connection!");
            co_return;
        }
        // Events added during the request went to the back, so the batch is still the front of the
        // queue.
        lane.queue.RemoveFirst(lane.batch->events.size());
        lane.batch.reset();
        lane.ban.Reset();
        lane.refusals = 0;
    }
}

bool EventSender::IsOfPresentPlayer(const EventBatch& batch) const
{
    return batch.currentUserId == _core->Data().current.userId;
}

// The player's present token, because the one that the events were made with may have expired.
const Secret& EventSender::TokenOf(const EventBatch& batch) const
{
    return IsOfPresentPlayer(batch) ? _core->Data().current.token : batch.currentToken;
}

// Counts how often the batch was refused in a row. True: it has to go, because all later events wait behind
// it. Something in it must be wrong, or nobody renews its token any more.
bool EventSender::CountRefusal(Lane& lane, const ServerResult& answer) const
{
    // A 401 for another account counts as a refusal, since TokenOf has only the stored token for
    // it.
    bool isForgotten = answer.httpStatusCode == 401 && !IsOfPresentPlayer(*lane.batch);
    // Any other error, such as a lost connection, starts the count anew, so being offline for long
    // drops nothing. The fifth refusal in a row returns true.
    lane.refusals = answer.IsRefused() || isForgotten ? lane.refusals + 1 : 0;
    if (lane.refusals < mostRefusals)
        return false;
    ZandorraDebug::LogError("ANALYTICS",
        "{} events are dropped: the server refused them {} times, now with {}", lane.batch->events.size(),
        mostRefusals, answer.httpStatusCode);
    return true;
}

std::optional<EventBatch> EventSender::NextBatch(EventQueue& queue) const
{
    EventBatch batch;
    size_t length = 0;
    // The size of the batch is also the index of the next event. A MaxBatchSize of 0 or less still
    // lets one event through.
    while (batch.events.size() < std::min(queue.Count(), size_t(std::max(_settings->MaxBatchSize, 1)))) {
        const std::string& text = *queue[batch.events.size()];
        bool isFirst = batch.events.empty();
        length += Utf16Length(text);
        // With a limit of 1000 and texts of 400, 500 and 200 the sums are 400, 900 and 1100, so
        // two events go. The first one is taken at any length, or it would block the queue.
        if (!isFirst && length > size_t(_settings->MaxBatchCharCount))
            break;
        try {
            auto event = FromJson<QueuedEvent>(text);
            if (isFirst) {
                batch.currentToken = event.currentToken;
                batch.currentUserId = event.currentUserId;
            } else if (event.currentToken != batch.currentToken) {
                break;
            }
            batch.events.push_back(std::move(event.eventBody));
        } catch (const JsonError& error) {
            // Removing an event from the middle would break the match between batch and queue. The
            // batch ends here instead, and the bad event is dropped once it has come to the front.
            if (!isFirst)
                break;
            ZandorraDebug::LogError("ANALYTICS", "an event that can't be read is dropped: {}", error.what());
            queue.RemoveFirst(1);
            length = 0;
        }
    }
    return batch.events.empty() ? std::nullopt : std::optional(std::move(batch));
}

// Takes the event by value, because the coroutine goes on after Add has returned and the caller's
// event may be gone.
Task<> EventSender::SendAtOnce(Lane& lane, AnalyticsEventData event)
{
    // The sending time goes into a copy, so that a failed event is queued without it.
    AnalyticsEventBody body = event.eventBody;
    body.currentTimeStamp = _clock->GetCurrentUnixTimeInt();
    auto answer = co_await Post(lane, event.currentToken, Json::Of(body));
    if (!answer.IsError())
        co_return;
    lane.queue.Add(std::make_shared<const std::string>(ToJson(event)));
    SendAllEvents();
}

Task<ServerResponse<Json>> EventSender::Post(const Lane& lane, const Secret& token, Json body)
{
    KitServer server{_settings->Hosts().Analytics, "ANALYTICS",
        {{"User-Agent", GetDefaultUserAgentString()}, {"X-App", fmt::format("{}", _settings->ApplicationId)},
            {"Authorization", "Token " + token}, {"Content-MD5", ToHex(Md5(body.Text()))}}};
    // Outside production "test/" follows the path, as in "v3/global/test/".
    return _requester->Post<Json>(server, lane.path + (_settings->IsProduction ? "" : "test/"), body);
}

}
