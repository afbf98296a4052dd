#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

// The kit's own services that messages are for.
ENUM(NotifyServiceType, (GameServices), (Clans), (Tourneys), (Events), (Chat), (MiniGames), (Inventory),
    (Mailbox), (Arena), (Profiles), (Buffs));

RECORD(NotifyMessage, Record,
    (String) Id,
    (String) Scope, // for whom it is
    (String) Type,  // what it is about
    (Json) Payload,
    (bool) Critical, // sent until it is confirmed
    (int64_t) Timestamp);

}
