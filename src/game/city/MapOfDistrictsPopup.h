#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The districts of the player's location at a glance.
struct MapOfDistrictsPopupData : WindowData<"MapOfDistrictsPopup"> {
    bool Animated = false;        // the player has just arrived in the present one
    bool LoadNewLocation = false; // the popup stays open until it is downloaded
};
void AddMapOfDistrictsPopup(ModuleManager& modules);

}
