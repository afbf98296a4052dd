#pragma once

#include "base/Record.h"

namespace Game {

// The moments at which the queue looks for windows.
ENUM(QueueTriggerType,
    (Login, 1),  // the board is there
    (Board),     // the player has come back to the board
    (ThrowSoft), // some time after a throw without another one
    (ThrowHard), // right after a throw
    (NoDice),
    (NoMoney));

// The event that drops the windows of a group that still wait behind the present one.
ENUM(QueueBreakerType,
    (Buy, 1), // the player has bought something there
    (Show));  // the present one was shown

// Which windows open by themselves, and when. Names are texts, so that an unknown one from a newer version
// does no harm.
RECORD(QueueTriggerSettings, Record,
    (String) Trigger,    // a QueueTriggerType
    (int32_t) Priority,  // among the groups, the highest first
    (int32_t) Limit,     // how many windows come then; 0: all
    (int64_t) Cooldown); // minutes since any of them was shown

RECORD(QueueWindowSettings, Record,
    (String) Key,            // for the log
    (String) Window,         // a WindowId
    (String) CustomAction,   // for the window "Undefined": the action that looks for one
    (String) OfferPlacement, // the placement of its offers
    (String) OfferId,        // or a single one
    (int32_t) Priority,      // within the group, the highest first
    (int32_t) Limit,         // how often it is shown for the same offer or event; 0: always
    (int32_t) Cooldown,      // minutes since it was shown
    (String) QueueBreakerTrigger,
    (bool) AddIfQueueIsEmpty); // only if nothing else of its group comes

RECORD(QueueGroupSettings, Record,
    (String) Key,
    (List<QueueTriggerSettings>) Triggers,
    (bool) UseTurnabout, // a window that was shown goes behind all others
    (List<QueueWindowSettings>) Windows);

// The remote configuration "windows_queue_config".
struct QueueSettings : Record {
    int32_t ThrowSoftWaitTime = 3;           // in seconds
    int32_t ThrowsBetween = 0;               // between two windows; 0: they may follow each other at once
    List<Nested<QueueGroupSettings>> Groups; // a missing one is skipped

    FIELDS(Record, FIELD(ThrowSoftWaitTime), FIELD(ThrowsBetween), FIELD(Groups))
};

}
