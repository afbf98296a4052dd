#pragma once

#include "base/Event.h"
#include "base/String.h"

namespace ZandorraSDK {

// The times of one stay in the game, in seconds.
struct SaveSessionData {
    int32_t start = 0; // since 1970
    int32_t duration = 0;
    int64_t userId = 0; // the account's internal one
};

// What the account tells all other services of the kit. It is no base class: there is one, and everybody
// listens to it. The token is missing when there is no account.
class EventBase : public Tracked {
public:
    Event<const String&> ACCOUNT_CHANGED; // another player, the first one or none
    Event<const String&> TOKEN_CHANGED;   // the same player with new tokens
    Event<const SaveSessionData&> SESSION_FINISHED;

    Event<> OVERLAY_OPENED;
    Event<> OVERLAY_CLOSED; // after each OVERLAY_OPENED

    // The account's services say here what has happened.
    void TellToken(const String& token, bool isSamePlayer)
    {
        (isSamePlayer ? TOKEN_CHANGED : ACCOUNT_CHANGED).Invoke(token);
    }
    void TellSession(const SaveSessionData& session) { SESSION_FINISHED.Invoke(session); }
    void TellOverlayOpened() { OVERLAY_OPENED.Invoke(); }
    void TellOverlayClosed() { OVERLAY_CLOSED.Invoke(); }
};

}
