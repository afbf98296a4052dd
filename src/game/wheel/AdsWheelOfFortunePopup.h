#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

class ModuleManager;

// Whether the player wants to watch an advertisement for a second spin.
struct AdsWheelOfFortunePopupData : GameWindowData<WindowId::AdsWheelOfFortunePopup> {
    bool IsWatching = false; // his answer
};
void AddAdsWheelOfFortunePopup(ModuleManager& modules);

}
