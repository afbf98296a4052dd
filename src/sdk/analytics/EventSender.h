#pragma once

#include "sdk/analytics/BanTimer.h"
#include "sdk/analytics/EventQueue.h"
#include "sdk/analytics/EventRecords.h"
#include "sdk/core/CoreStorage.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

// The events that the server takes in one request. All belong to one account.
struct EventBatch : Record {
    int64_t currentTimeStamp = 0; // by the device's clock
    List<Json> events = List<Json>::Empty();
    Secret currentToken; // travels in a header
    int64_t currentUserId = 0;

    FIELDS(Record, FIELD(currentTimeStamp, "tsc"), FIELD(events, "e"))
};

// Brings the events to the analytics server, batch after batch. What it doesn't take stays in the queue; the
// next event after a pause starts another attempt. Cloud games and browsers, which keep nothing, send each
// event at once and queue only those that fail.
class EventSender final : public Manager {
public:
    // Sends what earlier runs have left, and from then on what is added.
    Task<> Start() { return _start ? _start : _start = Load(); }

    // Takes over the events that the native library kept for versions of the game without a core. The library
    // deletes them when they are safe here.
    void TakeOverNativeEvents();

    // Some events go to a second server too, if the game wants that.
    void Add(const AnalyticsEventData& event, bool isGlobal = false);

private:
    struct Lane {
        std::string path;
        EventQueue queue;
        std::optional<EventBatch> batch = {}; // sent again as it is until it is taken
        BanTimer ban = {};
        int32_t refusals = 0; // in a row
        Task<> sending = {};
    };

    Task<> Load();
    void SendAllEvents();
    Task<> Send(Lane& lane);
    Task<> SendAtOnce(Lane& lane, AnalyticsEventData event);
    Task<ServerResponse<Json>> Post(const Lane& lane, const Secret& token, Json body);
    std::optional<EventBatch> NextBatch(EventQueue& queue) const;
    bool CountRefusal(Lane& lane, const ServerResult& answer) const;
    bool IsOfPresentPlayer(const EventBatch& batch) const;
    const Secret& TokenOf(const EventBatch& batch) const;

    Inject<ZandorraSettings> _settings{this};
    Inject<KitFiles> _files{this};
    Inject<Requester> _requester{this};
    Inject<INtpTimer> _clock{this};
    Inject<CoreStorage> _core{this};

    Lane _events{"v3/", EventQueue({.name = "zandorra/db/events", .password = &KitPasswords::Core})};
    Lane _globalEvents{
        "v3/global/", EventQueue({.name = "zandorra/db/global_events", .password = &KitPasswords::Core})};
    Task<> _start;
    bool _isLoaded = false;
    bool _hasNativeEvents = false;
};

}
