/*
 * Keeps a list of sessions for each account in memory, backed by one binary file per account. A
 * finished session is appended to its account's list and the whole file is written anew, while the
 * queries take the present account's list through the slice counters to the intervals. Both ways
 * go through RecordsOf, which loads a list on first use and trims it on every use.
 */
#include "sdk/sessions/ClientAnalyticsService.h"

#include "sdk/account/IZandorraIdService.h"
#include "sdk/events/EventBase.h"
#include "sdk/files/KitFiles.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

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

std::vector<int32_t> ClientAnalyticsService::GetCounters(int32_t maxRecords, int32_t intervalsCount)
{
    std::span<const SessionRecord> records = GetSessionRecords();
    // The minimum is needed because a span must not be asked for more elements than it has.
    return GetActivityCounters(records.last(std::min(records.size(), size_t(maxRecords))), intervalsCount);
}

std::vector<TimeInterval> ClientAnalyticsService::GetIntervals(
    int32_t maxRecords, int32_t intervalsCount, float criteria)
{
    return GetActivityIntervals(GetCounters(maxRecords, intervalsCount), criteria);
}

std::vector<TimeInterval> ClientAnalyticsService::GetIntervals()
{
    const ClientAnalyticsSettings& settings = _settings->ClientAnalytics;
    return GetIntervals(settings.MaxSessions, settings.IntervalsCount, settings.Criteria);
}

void ClientAnalyticsService::ClearSessionRecords()
{
    // The emptied list stays in the map, so the next access does not read the file again.
    RecordsOf(CurrentUser()).clear();
    _files->Delete(FileOf(CurrentUser()));
    USER_SESSIONS_CHANGED.Invoke();
}

void ClientAnalyticsService::AddSession(const SaveSessionData& session)
{
    // An id of 0 stands for no account, as in CurrentUser.
    if (session.userId == 0)
        return;
    ZandorraDebug::LogDebug("CLIENT_ANALYTICS", "Save Session Finished. Start: {}, Duration: {} UserId: {}",
        session.start, session.duration, session.userId);
    // Trimming happens before the new record is added, so the list and its file may hold one more
    // than MaxSessions until the next access.
    Records& records = RecordsOf(session.userId);
    records.push_back({session.start, session.duration});
    // Little-endian, as all devices of the game are.
    std::string bytes(reinterpret_cast<const char*>(records.data()), records.size() * sizeof(SessionRecord));
    // The function owns its copy of the bytes, so later changes to the list can't reach into this
    // write.
    _files->WriteText(FileOf(session.userId), [bytes = std::move(bytes)] { return bytes; });
    // The session may belong to an account other than the present one, whose listeners have
    // nothing new to see then.
    if (session.userId == CurrentUser())
        USER_SESSIONS_CHANGED.Invoke();
}

int64_t ClientAnalyticsService::CurrentUser() const
{
    return _account ? _account->GetAccountInternalUserId() : 0;
}

ClientAnalyticsService::Records& ClientAnalyticsService::RecordsOf(int64_t userId)
{
    // Only the first call for an account inserts an entry and reads the file. References to the
    // lists stay valid when other accounts are added, as a map does not move its elements.
    auto [found, isNew] = _records.try_emplace(userId);
    Records& records = found->second;
    if (isNew) {
        std::string bytes = _files->ReadText(FileOf(userId)).value_or("");
        // A record takes 8 bytes, so a file of 20 bytes gives two records and its last 4 bytes are
        // ignored.
        records.resize(bytes.size() / sizeof(SessionRecord)); // one that was cut off is dropped
        std::copy_n(
            bytes.data(), records.size() * sizeof(SessionRecord), reinterpret_cast<char*>(records.data()));
    }
    Trim(records);
    return records;
}

// Forgets the oldest. Their age counts only when it is certain, or a wrong date of the device would cost the
// whole history.
void ClientAnalyticsService::Trim(Records& records) const
{
    const ClientAnalyticsSettings& settings = _settings->ClientAnalytics;
    // Cutting from the front keeps the latest sessions, as new ones are added at the end.
    if (std::ssize(records) > settings.MaxSessions)
        records.erase(records.begin(), records.end() - settings.MaxSessions);
    if (!_clock->GetTime().isReliable)
        return;
    // Calculated in 64 bits, since a large number of days would overflow 32 bits once turned into
    // seconds.
    int64_t oldest = int64_t(_clock->GetCurrentUnixTimeInt()) - settings.InvalidateDays * int64_t(86400);
    std::erase_if(records, [&](const SessionRecord& record) { return record.start < oldest; });
}

}
