#include "sdk/sessions/ClientAnalyticsService.h"

#include "sdk/account/IZandorraIdService.h"
#include "sdk/events/EventBase.h"
#include "sdk/files/KitFiles.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

static constexpr size_t maxSessions = 1000;
static constexpr int32_t maxAge = 90 * 86400; // in seconds
static constexpr int32_t intervalsCount = 96; // of a quarter of an hour

static KitFile FileOf(int64_t userId)
{
    return {fmt::format("zandorra/sessions/{}.data", userId),
        fmt::format("zandorra/sessions-test/{}.data", userId)};
}

void ClientAnalyticsService::Initialize()
{
    Manager::Initialize();
    _events->SESSION_FINISHED.Add(this, &ClientAnalyticsService::AddSession);
}

std::vector<TimeInterval> ClientAnalyticsService::GetIntervals()
{
    auto counters = GetActivityCounters(RecordsOf(CurrentUser()), intervalsCount);
    return GetActivityIntervals(counters, 1.f / intervalsCount); // more than on average
}

void ClientAnalyticsService::AddSession(const SaveSessionData& session)
{
    if (session.userId == 0)
        return;
    ZandorraDebug::LogDebug("CLIENT_ANALYTICS", "Save Session Finished. Start: {}, Duration: {} UserId: {}",
        session.start, session.duration, session.userId);
    Records& records = RecordsOf(session.userId);
    records.push_back({session.start, session.duration});
    // Little-endian, as all devices of the game are.
    std::string bytes(reinterpret_cast<const char*>(records.data()), records.size() * sizeof(SessionRecord));
    _files->WriteText(FileOf(session.userId), [bytes = std::move(bytes)] { return bytes; });
    if (session.userId == CurrentUser())
        USER_SESSIONS_CHANGED.Invoke();
}

int64_t ClientAnalyticsService::CurrentUser() const
{
    return _account ? _account->GetAccountInternalUserId() : 0;
}

ClientAnalyticsService::Records& ClientAnalyticsService::RecordsOf(int64_t userId)
{
    auto [found, isNew] = _records.try_emplace(userId);
    Records& records = found->second;
    if (isNew) {
        std::string bytes = _files->ReadText(FileOf(userId)).value_or("");
        records.resize(bytes.size() / sizeof(SessionRecord)); // one that was cut off is dropped
        std::copy_n(
            bytes.data(), records.size() * sizeof(SessionRecord), reinterpret_cast<char*>(records.data()));
    }
    Trim(records);
    return records;
}

// By age only when that is certain, or a wrong date of the device would cost the whole history.
void ClientAnalyticsService::Trim(Records& records) const
{
    if (records.size() > maxSessions)
        records.erase(records.begin(), records.end() - maxSessions);
    if (!_clock->GetTime().isReliable)
        return;
    int64_t oldest = int64_t(_clock->GetCurrentUnixTimeInt()) - maxAge;
    std::erase_if(records, [&](const SessionRecord& record) { return record.start < oldest; });
}

}
