#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Keeps the player waiting. Whoever opens it closes it.
struct LoadingPopupData : GameWindowData<WindowId::LoadingPopup> {
    bool Animated = false; // nothing is seen of a short wait
};
void AddLoadingPopup(ModuleManager& modules);

}
