#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The player, and the way to all that has no button of its own beside the board.
struct MenuPopupData : WindowData<WindowId::MenuPopup> {};
void AddMenuPopup(ModuleManager& modules);

}
