#pragma once

#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

// A chest falls, bursts and shows what was in it.
struct OpenChestRewardWindowData : GameWindowData<WindowId::OpenChestRewardWindow> {
    Item Chest; // one that the player has
};
void AddOpenChestRewardWindow(ModuleManager& modules);

}
