#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Tells where the player goes next.
struct NewCityWindowData : GameWindowData<WindowId::NewCityWindow> {
    int32_t CityId = 0; // the first one there
};
void AddNewCityWindow(ModuleManager& modules);

}
