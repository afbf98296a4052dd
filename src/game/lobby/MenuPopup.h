#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

class LobbyMenus;

// The player, and the way to all that has no button of its own beside the board.
struct MenuPopupData : WindowData<"MenuPopup"> {};
void AddMenuPopup(ModuleManager& modules, const Ref<LobbyMenus>& menus);

}
