#pragma once

#include "game/shop/OfferItemInfo.h"
#include "sdk/shop/logics/OfferTaskChain.h"
#include "ui/windows/WindowData.h"

namespace Game {

// A task, and the prize for it. When it is done, the player gets the prize however the popup is closed.
struct OfferTaskPopupData : WindowData<"OfferTaskPopup"> {
    OfferTaskChainInfo Info;
    PlacementOfferData From;
};
void AddOfferTaskPopup(ModuleManager& modules);

}
