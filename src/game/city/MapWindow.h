#pragma once

#include "game/items/Reward.h"
#include "ui/windows/WindowData.h"

namespace Game {

// The districts of a location. When the player has just finished one, he sees its safe open and goes on to
// the next.
struct MapWindowData : WindowData<WindowId::MapWindow> {
    int32_t FinishedCity = 0; // 0: he only looks
    Rewards Safe;             // what it has paid
};
void AddMapWindow(ModuleManager& modules);

}
