#pragma once

#include "base/Event.h"
#include "base/String.h"

namespace ZandorraSDK {

// What one service of the backend does and others have to know, though neither knows the other.
class SignalBusService final : public Tracked {
public:
    Event<const String&> USER_CLAN_CHANGED;        // the clan's id; empty: the player left
    Event<const String&, int64_t> TOURNEYS_JOINED; // (tourney's key, its end in Unix milliseconds)

    void TellClan(const String& clanId) { USER_CLAN_CHANGED.Invoke(clanId); } // for a game with clans
    void TellTourney(const String& key, int64_t end) { TOURNEYS_JOINED.Invoke(key, end); }
};

}
