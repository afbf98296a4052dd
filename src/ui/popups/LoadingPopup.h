#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Keeps the player waiting. Whoever opens it closes it. Analytics tell the waits for advertisements apart.
template <WindowName name> struct AnyLoadingPopupData : GameWindowData<name> {
    bool Animated = false; // nothing is seen of a short wait
};
using LoadingPopupData = AnyLoadingPopupData<"LoadingPopup">;
using InterstitialLoadingPopupData = AnyLoadingPopupData<"InterstitialLoadingPopup">;
void AddLoadingPopup(ModuleManager& modules);

}
