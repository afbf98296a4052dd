#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Keeps the player waiting. Whoever opens it closes it. Analytics tell the waits for advertisements apart.
template <WindowId id> struct AnyLoadingPopupData : GameWindowData<id> {
    bool Animated = false; // nothing is seen of a short wait
};
using LoadingPopupData = AnyLoadingPopupData<WindowId::LoadingPopup>;
using InterstitialLoadingPopupData = AnyLoadingPopupData<WindowId::InterstitialLoadingPopup>;
void AddLoadingPopup(ModuleManager& modules);

}
