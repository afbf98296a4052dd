#pragma once

#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

// What the player may hope for in a card pack.
struct InfoCardsChancesPopupData : WindowData<WindowId::InfoCardsChancesPopup> {
    Item Pack;
    WindowId Below = WindowId::Undefined; // with which it goes
};
void AddInfoCardsChancesPopup(ModuleManager& modules);

}
