#pragma once

#include "base/Event.h"
#include "base/String.h"

namespace ZandorraSDK {

// What one service of the backend does and others have to know, though neither knows the other.
class SignalBusService final : public Tracked {
public:
    Event<const String&> USER_CLAN_CHANGED; // the clan's id; empty: the player left. Raised by the game
    Event<const String&, int64_t> TOURNEYS_JOINED; // (tourney's key, its end in Unix milliseconds)
};

}
