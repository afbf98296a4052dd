#pragma once

#include "game/shop/OfferItemInfo.h"
#include "sdk/shop/logics/OfferTaskChain.h"
#include "ui/windows/WindowData.h"

namespace Game {

// What the player can do for a prize. As soon as he has done it, he gets it in whatever way he leaves.
struct OfferTaskPopupData : WindowData<WindowId::OfferTaskPopup> {
    OfferTaskChainInfo Info;
    PlacementOfferData From;
};
void AddOfferTaskPopup(ModuleManager& modules);

}
