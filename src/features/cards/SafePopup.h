#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The safes, which the player opens with the stars of repeated cards.
struct SafePopupData : WindowData<"SafePopup"> {};
void AddSafePopup(ModuleManager& modules);

}
