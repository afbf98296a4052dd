#pragma once

#include "game/items/Reward.h"
#include "ui/windows/WindowData.h"

namespace Game {

// A chest falls, bursts and shows what was in it.
struct OpenChestRewardWindowData : GameWindowData<"OpenChestRewardWindow"> {
    Item Chest;       // one that the player has; its content is drawn now
    Rewards Items;    // only without such a chest: what the window shows in its place
    String Animation; // the name of the chest's animation
};
void AddOpenChestRewardWindow(ModuleManager& modules);

}
