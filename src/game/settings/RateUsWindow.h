#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Asks the player how he likes the game. Whoever waits for the end of it waits for what follows, too: the
// store's own question, or what he has to tell the support.
struct RateUsWindowData : GameWindowData<WindowId::RateUsWindow> {
    int32_t Stars = -1; // until he has given some
};

// After few stars.
struct RateUsImprovePopupData : GameWindowData<WindowId::RateUsImprovePopup> {
    int32_t Stars = 0;
};
void AddRateUsWindows(ModuleManager& modules);

}
