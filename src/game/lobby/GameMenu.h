#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Indicators.h"

namespace Game {

class ModuleManager;

// Waves to the player while something waits behind it.
class MenuButtonView : public Component {
public:
    SLOT(Button, button);
    SLOT(Image, picture);
    SLOT(Badge, news);

    void SetNotification(int32_t count); // below 0: something, but there is no number to it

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
