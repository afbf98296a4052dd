#pragma once

#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

// What the player may hope for in a card pack.
struct InfoCardsChancesPopupData : WindowData<WindowId::InfoCardsChancesPopup> {
    Item Pack;
};
void AddInfoCardsChancesPopup(ModuleManager& modules);

}
