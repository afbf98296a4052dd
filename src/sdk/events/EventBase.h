#pragma once

#include "base/Event.h"
#include "base/String.h"

namespace ZandorraSDK {

// What the account tells all other services of the kit. The token is missing when there is no account.
class EventBase : public Tracked {
public:
    Event<const String&> ACCOUNT_CHANGED; // another player, the first one or none
    Event<const String&> TOKEN_CHANGED;   // the same player with new tokens

    // Always in pairs.
    Event<> OVERLAY_OPENED;
    Event<> OVERLAY_CLOSED;
};

}
