#pragma once

#include "game/lobby/LobbyButton.h"

namespace Game {

class LobbyMenus;
class ModuleManager;

// A button of the menu. It waves while something waits behind it.
class MenuButtonView : public LobbyButtonView {
public:
    SLOT(Text, caption);

    void SetNotification(int32_t count); // below 0: something that has no number
    void SetUnlocked(bool isUnlocked);   // a locked one is only a pale shape

private:
    Routine Wave();

    RoutineHandle _waving;
};

// The way from the board to everything else.
class GameMenuView : public Component {
public:
    SLOTS(MenuButtonView, buttons); // as `LobbyMenus` has them
};

void AddGameMenu(ModuleManager& modules, const Ref<LobbyMenus>& menus);

}
