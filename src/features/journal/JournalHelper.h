#pragma once

#include "features/journal/GameJournalManager.h"

namespace Game {

ENUM(JournalRecordType, (None), (BankHeist), (ShutDown), (ShutDownShield), (SpyHunt));

// A line of the journal, whatever kind of attack it tells of.
struct JournalItemInfo {
    JournalRecordType RecordType = JournalRecordType::None;
    int64_t OpponentId = 0;
    DateTime CreatedAt;
    Nested<DebitDeltaDto> DebitDelta; // what was taken

    std::string IconName() const;
    std::string DescriptionKey() const;
};

namespace JournalHelper {

// Throws for an unknown kind of record.
JournalItemInfo ToInfo(const JournalRecord& record);

}

}
