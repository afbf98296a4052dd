#pragma once

#include "base/List.h"
#include "base/Task.h"
#include "sdk/account/ZandorraIdServer.h"

namespace ZandorraSDK {

RECORD(CustomUserProperty, Record, (String) localizedName, (String) value);

// How far a player has come in the game.
RECORD(CustomUserProgress, Record, (String) userName, (bool) newUser, (List<CustomUserProperty>) properties);

// The account that the player is about to enter.
RECORD(SyncAccountData, Record,
    (String) email,
    (CustomUserProgress) progress,
    (bool) isUpgrade); // of the present account; nothing has happened to it yet

// What the account has to ask its player. While the overlay is closed nobody is asked.
class IAccountOverlay {
public:
    virtual ~IAccountOverlay() = default;

    virtual bool IsOpen() const = 0;

    // Asks whether to try again what got no connection.
    virtual Task<bool> AskToRetry() = 0;
    virtual Task<bool> AskToContinue(std::string message) = 0;
    virtual Task<bool> AskToSync(SyncAccountData data) = 0;

    // Covers the windows until the login is over; false: the player has tapped, and waits no longer.
    virtual Task<bool> WaitUnlessTapped(TaskEnd login) = 0;

    // Opens the overlay for signing in by e-mail, and answers when it has closed whether the player did. The
    // other services are told by whoever calls this.
    virtual Task<bool> ShowFastAuth(AuthLinkToken linkToken) = 0;
};

// Installed with the kit by a game that shows its players how far an account has come before they enter it.
class ITwoStepRegistrationListener {
public:
    virtual ~ITwoStepRegistrationListener() = default;

    // None: there was no connection.
    virtual Task<std::optional<CustomUserProgress>> OnUserProgressRequired(Secret token) = 0;
};

// Installed by the shop.
class IPurchasePlugin {
public:
    virtual ~IPurchasePlugin() = default;
    virtual bool HasPendingPurchase() const = 0;
};

}
