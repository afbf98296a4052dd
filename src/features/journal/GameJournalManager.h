#pragma once

#include "base/Event.h"
#include "clients/profile/JournalRecords.h"
#include "framework/Manager.h"
#include "server/states/IStateKeeper.h"

namespace ZandorraSDK {
class INtpTimer;
class PlayerPrefsFile;
}

namespace Game {

class GameBubbleNotificationManager;
class GameNotifyManager;

using JournalRecord = Poly<Profile::JournalRecordDto>;

// What other players did to this one. It counts unread records in two ways: those since the start or the last
// look into the journal, and those since the player last played.
class GameJournalManager : public Manager, public IStateKeeper<List<JournalRecord>> {
public:
    using KnownAs = Interfaces<IStateKeeper<List<JournalRecord>>>;

    Event<const JournalRecord&> ADDED_RECORD;

    const List<JournalRecord>& GetRecords() const { return _records; } // the oldest first
    void SetState(List<JournalRecord> records) override;
    void ProcessRecord(const JournalRecord& record);

    int32_t GetCountOfUnreadMessagesInSession() const { return CountSince(_lastMessageTimeInSession); }
    int32_t GetCountOfUnreadMessages() const;
    void ResetUnreadMessagesInSession() { _lastMessageTimeInSession = LastTime(); }
    void ResetUnreadMessages();

protected:
    void Initialize() override;

private:
    DateTime LastTime() const;
    int32_t CountSince(DateTime time) const;

    Inject<GameBubbleNotificationManager> _badges{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<INtpTimer> _clock{this};
    Inject<PlayerPrefsFile> _prefs{this};

    List<JournalRecord> _records;
    DateTime _lastMessageTimeInSession;
};

}
