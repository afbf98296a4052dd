#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Introduces the location that the player goes to next.
struct NewCityWindowData : GameWindowData<"NewCityWindow"> {
    int32_t CityId = 0; // the first city of that location
};
void AddNewCityWindow(ModuleManager& modules);

}
