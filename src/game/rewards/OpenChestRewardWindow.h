#pragma once

#include "game/items/Reward.h"
#include "ui/windows/WindowData.h"

namespace Game {

// A chest falls, bursts and shows what was in it.
struct OpenChestRewardWindowData : GameWindowData<WindowId::OpenChestRewardWindow> {
    Item Chest;    // one that the player has
    Rewards Items; // without it: what is in a chest that only the game knows
};
void AddOpenChestRewardWindow(ModuleManager& modules);

}
