#pragma once

#include "base/Record.h"

namespace Game {

// What makes the queue look for windows.
ENUM(QueueTriggerType,
    (Login, 1),  // the board is there
    (Board),     // the player has come back to it
    (ThrowSoft), // he has thrown and waits for a while
    (ThrowHard), // he has thrown
    (NoDice),
    (NoMoney));

// What drops those of a group that still wait behind a window.
ENUM(QueueBreakerType,
    (Buy, 1), // the player buys something in it
    (Show)); // it was shown

// Which windows open by themselves, and when. Names are texts, so that one that this version doesn't know
// spoils nothing else.
RECORD(QueueTriggerSettings, Record,
    (String) Trigger,    // a QueueTriggerType
    (int32_t) Priority,  // among the groups, the highest first
    (int32_t) Limit,     // of the windows that come then; 0: all
    (int64_t) Cooldown); // minutes since any of them was shown

RECORD(QueueWindowSettings, Record,
    (String) Key,            // for the log
    (String) Window,         // a WindowId
    (String) CustomAction,   // for the window "Undefined": what looks for one
    (String) OfferPlacement, // where its offers come from
    (String) OfferId,        // or a single one
    (int32_t) Priority,      // within the group, the highest first
    (int32_t) Limit,         // how often it is shown for the same offer or event; 0: always
    (int32_t) Cooldown,      // minutes since it was shown
    (String) QueueBreakerTrigger,
    (bool) AddIfQueueIsEmpty); // only if nothing else of its group comes

RECORD(QueueGroupSettings, Record,
    (String) Key,
    (List<QueueTriggerSettings>) Triggers,
    (bool) UseTurnabout, // whatever was shown comes after all others the next time
    (List<QueueWindowSettings>) Windows);

// The remote configuration "windows_queue_config".
struct QueueSettings : Record {
    int32_t ThrowSoftWaitTime = 3;           // in seconds
    int32_t ThrowsBetween = 0;               // two windows; 0: they may follow each other at once
    List<Nested<QueueGroupSettings>> Groups; // one that is missing names nothing

    FIELDS(Record, FIELD(ThrowSoftWaitTime), FIELD(ThrowsBetween), FIELD(Groups))
};

}
