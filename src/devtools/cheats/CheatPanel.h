/*
 * Names the panel's window, which needs no data of its own, and declares its registration.
 */
#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

struct CheatPanelData : WindowData<"CheatPanel"> {};
void AddCheatPanel(ModuleManager& modules);

}
