#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Sells what is in the safes for the stars of cards that came again.
struct SafePopupData : WindowData<WindowId::SafePopup> {};
void AddSafePopup(ModuleManager& modules);

}
