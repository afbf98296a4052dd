#pragma once

#include "game/lobby/LobbyButton.h"

namespace Game {

class ModuleManager;

// Waves to the player while something waits behind it.
class MenuButtonView : public LobbyButtonView {
public:
    SLOT(Text, caption);

    void SetNotification(int32_t count); // below 0: something, but there is no number to it
    void SetUnlocked(bool isUnlocked);   // else only a pale shape is in its place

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
