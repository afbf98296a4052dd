#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// What the player may choose for this device, and the way to his account.
struct SettingsWindowData : WindowData<WindowId::SettingsPopup> {};
void AddSettingsWindow(ModuleManager& modules);

}
