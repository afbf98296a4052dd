#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// What the player can build, below the street in which it stands.
struct CityWindowData : WindowData<WindowId::CityWindow> {
    static constexpr WindowTraits Traits{.KeepsHud = true};

    std::function<bool()> CanCloseFunction; // asked by the button that leads back to the board
};
void AddCityWindow(ModuleManager& modules);

}
