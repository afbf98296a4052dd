#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The player's settings on this device, and the way to the account.
struct SettingsWindowData : WindowData<"SettingsPopup"> {};
void AddSettingsWindow(ModuleManager& modules);

}
