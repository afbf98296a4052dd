#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Sells the upgrades of the player's city. Its street is seen above them.
struct CityWindowData : WindowData<"CityWindow"> {
    static constexpr WindowTraits Traits{.KeepsHud = true};

    std::function<bool()> CanCloseFunction; // asked before the player goes back to the board
};
void AddCityWindow(ModuleManager& modules);

}
