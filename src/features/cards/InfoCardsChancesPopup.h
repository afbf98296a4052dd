#pragma once

#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Tells the chances for the cards in a pack.
struct InfoCardsChancesPopupData : WindowData<"InfoCardsChancesPopup"> {
    Item Pack;
};
void AddInfoCardsChancesPopup(ModuleManager& modules);

}
