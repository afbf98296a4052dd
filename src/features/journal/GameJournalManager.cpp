/*
 * Keeps the journal's records and counts the unread ones against two marks. The mark of the
 * session lives in memory and feeds the badge; the other is stored in the preferences and survives
 * a restart. A fetched list replaces the records, while a pushed record is added, announced
 * through ADDED_RECORD and counted on the badge.
 */
#include "features/journal/GameJournalManager.h"

#include "features/journal/JournalNews.h"
#include "framework/log/Log.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/notify/GameNotifyManager.h"

namespace Game {

static constexpr std::string_view lastReadKey = "LastReadJournalMessage";

void GameJournalManager::Initialize()
{
    Manager::Initialize();
    _notify->Handle<Profile::JournalUpdateNotifyMessage>(this, [this](const auto& message) {
        if (message.Record)
            ProcessRecord(message.Record);
    });
}

void GameJournalManager::SetState(List<JournalRecord> records)
{
    // The records go in first, because the session's mark is taken from the newest of them.
    _records = std::move(records);
    ResetUnreadMessagesInSession();
}

void GameJournalManager::ProcessRecord(const JournalRecord& record)
{
    bool isKnown =
        std::ranges::any_of(_records, [&](const JournalRecord& known) { return known->Id == record->Id; });
    if (isKnown)
        return Log::Warning(
            LogChannel::Game, "Can't add JournalRecord with id:{} because its duplicate", record->Id);
    _records.push_back(record);
    ADDED_RECORD.Invoke(record);
    // Moves only the stored mark. The session's mark stays behind, so the new record still counts
    // on the badge.
    ResetUnreadMessages();
}

DateTime GameJournalManager::LastTime() const
{
    // An empty journal has no newest record, so the present time serves as the mark.
    if (_records.empty())
        return _clock->GetTime().dateTime;
    auto timeOf = [](const JournalRecord& record) { return record->CreatedAt; };
    return timeOf(*std::ranges::max_element(_records, {}, timeOf));
}

int32_t GameJournalManager::CountSince(DateTime time) const
{
    return int32_t(std::ranges::count_if(
        _records, [&](const JournalRecord& record) { return record->CreatedAt > time; }));
}

int32_t GameJournalManager::GetCountOfUnreadMessages() const
{
    int64_t lastRead = _prefs->Get<int64_t>(lastReadKey);
    auto time = lastRead > 0 ? DateTime::FromBinary(lastRead) : std::nullopt;
    // Without a stored mark, records of the last ten days (10 * 24 hours) count as unread.
    return CountSince(time.value_or(_clock->GetTime().dateTime - TimeSpan(10 * 24, 0, 0)));
}

void GameJournalManager::ResetUnreadMessages()
{
    _prefs->SetAsync(lastReadKey, LastTime().ToBinary());
    // The badge counts from the session's mark, so to clear it ResetUnreadMessagesInSession has to
    // run before this method.
    _badges->SetNotificationState(BubbleNotificationType::Journal, GetCountOfUnreadMessagesInSession());
}

}
