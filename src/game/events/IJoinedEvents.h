#pragma once

#include "base/String.h"

namespace Game {

// Knows which events with a currency of their own the player has joined. Without this service the player has
// joined none.
class IJoinedEvents {
public:
    virtual ~IJoinedEvents() = default;
    virtual bool HasJoined(const String& eventKey) const = 0;
};

}
