#pragma once

#include "game/items/Reward.h"
#include "shared/board/Stars.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Spins to what the rules have drawn, and hands it over.
struct WheelOfFortuneWindowData : GameWindowData<WindowId::WheelOfFortuneWindow> {
    Board::StarsCollectOutput Output;
    Rewards Prize; // the player's already
};
void AddWheelOfFortuneWindow(ModuleManager& modules);

}
