#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

class ModuleManager;

// Asks whether the player wants to watch an advertisement for a second spin.
struct AdsWheelOfFortunePopupData : GameWindowData<"AdsWheelOfFortunePopup"> {
    bool IsWatching = false; // the answer
};
void AddAdsWheelOfFortunePopup(ModuleManager& modules);

}
