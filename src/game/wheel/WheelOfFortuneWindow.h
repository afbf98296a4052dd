#pragma once

#include "game/items/Reward.h"
#include "shared/board/Stars.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Spins the wheel to the prize that the rules have drawn, and hands it over.
struct WheelOfFortuneWindowData : GameWindowData<"WheelOfFortuneWindow"> {
    Board::StarsCollectOutput Output;
    Rewards Prize; // owed to the player already
};
void AddWheelOfFortuneWindow(ModuleManager& modules);

}
