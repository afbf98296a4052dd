#pragma once

#include "game/lobby/LobbyButton.h"

namespace Game {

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
    SLOT(MenuButtonView, tasks);
    SLOT(MenuButtonView, city);
    SLOT(MenuButtonView, album);
    SLOT(MenuButtonView, friends);
};

void AddGameMenu(ModuleManager& modules);

}
