#pragma once

#include "base/Event.h"

namespace Shared {

struct CityUpgradeEvent {
    bool IsNewUpgrade = false; // a level never reached before
};

// Lets one rules engine hear what happens within another.
struct ClientEventBus : Tracked {
    Event<const CityUpgradeEvent&> CITY_UPGRADE{{.once = true, .keepsPlace = true}};
};

}
