#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

struct CheatPanelData : WindowData<WindowId::CheatPanel> {};
void AddCheatPanel(ModuleManager& modules);

}
