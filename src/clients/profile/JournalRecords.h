/*
 * Gives the player's journal as one list of mixed entries, which share an id, a nonce and a
 * creation time.
 */
#pragma once

#include "shared/Protocol.h"

// What other players did to the player.
namespace Shared::Profile {

RECORD(JournalRecordDto, Record,
    (String) Id,
    (String) Nonce,
    (DateTime) CreatedAt);

RECORD(BankHeistJournalRecordDto, JournalRecordDto,
    (int64_t) OpponentId,
    (Nested<DebitDeltaDto>) DebitDelta);

RECORD(ShutDownJournalRecordDto, JournalRecordDto,
    (int64_t) OpponentId,
    (bool) ShieldOn);

RECORD(SpyHuntJournalRecordDto, JournalRecordDto,
    (int64_t) OpponentId,
    (Nested<DebitDeltaDto>) DebitDelta);

// Must follow the three records it names. Heist and spy hunt entries have equal fields, so the
// kind alone tells them apart; a new kind of entry belongs in this list too.
KINDS(JournalRecordDto, BankHeistJournalRecordDto, ShutDownJournalRecordDto, SpyHuntJournalRecordDto);

RECORD(JournalResponse, Record, (List<Poly<JournalRecordDto>>) Records);
RECORD(JournalRequest, PayloadRequest<JournalResponse>);

}
