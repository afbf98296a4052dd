#pragma once

#include "base/Enum.h"
#include "base/Event.h"
#include "base/String.h"

namespace Shared {

struct CityUpgradeEvent {
    bool IsNewUpgrade = false; // a level never reached before
};

// What the player's experience improves.
ENUM(ImprovementType, (Reward), (Board), (Dices), (Feature), (Shields), (Calendar), (SpyHunt));

struct ImprovementEvent {
    ImprovementType Type{};
    String Key;
    int32_t Level = 0;
    String ConfigKey;
};

// Lets one rules engine hear what happens within another.
struct ClientEventBus : Tracked {
    Event<const CityUpgradeEvent&> CITY_UPGRADE{{.once = true, .keepsPlace = true}};
    void TellUpgrade(bool isNew) { CITY_UPGRADE.Invoke({.IsNewUpgrade = isNew}); }

    // For rules that let the player improve something else. Ours have none yet.
    Event<const ImprovementEvent&> IMPROVEMENT{{.once = true, .keepsPlace = true}};
};

}
