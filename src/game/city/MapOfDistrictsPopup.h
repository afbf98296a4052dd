#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The districts of the player's location at a glance.
struct MapOfDistrictsPopupData : WindowData<WindowId::MapOfDistrictsPopup> {
    bool Animated = false;        // he has just come to the present one
    bool LoadNewLocation = false; // he can't leave until it is there
};
void AddMapOfDistrictsPopup(ModuleManager& modules);

}
