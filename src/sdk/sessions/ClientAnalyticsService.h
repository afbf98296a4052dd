#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "sdk/sessions/ActivityCalculator.h"

#include <map>

namespace ZandorraSDK {

class EventBase;
class INtpTimer;
class IZandorraIdService;
class KitFiles;
class ZandorraSettings;
struct SaveSessionData;

// Remembers on the device when each account was played, and tells at which times of day its player is usually
// there.
class ClientAnalyticsService final : public Manager {
public:
    Event<> USER_SESSIONS_CHANGED; // those of the present account

    using Records = std::vector<SessionRecord>; // the oldest first
    const Records& GetSessionRecords() { return RecordsOf(CurrentUser()); }
    void ClearSessionRecords();

    // The times of the latest sessions of the present account. The game only asks for intervals, as the
    // settings want them.
    std::vector<int32_t> GetCounters(int32_t maxRecords, int32_t intervalsCount);
    std::vector<TimeInterval> GetIntervals(int32_t maxRecords, int32_t intervalsCount, float criteria);
    std::vector<TimeInterval> GetIntervals();

protected:
    void Initialize() override;

private:
    void AddSession(const SaveSessionData& session);
    int64_t CurrentUser() const;
    Records& RecordsOf(int64_t userId);
    void Trim(Records& records) const;

    Inject<EventBase> _events{this};
    Inject<KitFiles> _files{this};
    Inject<INtpTimer> _clock{this};
    Inject<IZandorraIdService> _account{this};
    Inject<ZandorraSettings> _settings{this};

    std::map<int64_t, Records> _records; // by account
};

}
