#pragma once

#include "base/Event.h"
#include "base/String.h"

namespace Game {

// Knows which events with a currency of their own the player has joined. Without this service the player has
// joined none.
class IJoinedEvents {
public:
    Event<> JOINED_CHANGED; // an event has begun, gone on or ended

    virtual ~IJoinedEvents() = default;
    virtual bool HasJoined(const String& eventKey) const = 0;
};

}
