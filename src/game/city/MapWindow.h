#pragma once

#include "game/items/Reward.h"
#include "ui/windows/WindowData.h"

namespace Game {

// The districts of a location. When the player has just finished one, its safe opens, and the player's car
// drives on to the next one.
struct MapWindowData : WindowData<"MapWindow"> {
    int32_t FinishedCity = 0; // 0: the player only looks at the map
    Rewards Safe;             // what the safe has paid
};
void AddMapWindow(ModuleManager& modules);

}
