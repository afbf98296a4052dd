#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Asks for the player's opinion about the game. It ends only after what follows: the question of the store,
// or the popup that leads to the support.
struct RateUsWindowData : GameWindowData<"RateUsWindow"> {
    int32_t Stars = -1; // none yet
};

// Asks what is wrong, after few stars.
struct RateUsImprovePopupData : GameWindowData<"RateUsImprovePopup"> {
    int32_t Stars = 0;
};

// Nothing opens it: `RateUsWindow` has taken its place.
struct RatingPopupData : GameWindowData<"RatingPopup"> {};

void AddRateUsWindows(ModuleManager& modules);

}
