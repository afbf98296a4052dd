#pragma once

#include "game/shop/OfferItemInfo.h"
#include "game/shop/OfferLogicInfo.h"
#include "ui/windows/WindowData.h"

namespace Game {

// A chain of offers, of which the first can be had and opens the next.
struct EndlessOfferWindowData : WindowData<WindowId::EndlessOfferWindow> {
    EndlessOfferInfo ChainInfo;
    PlacementOfferData From;
    Event<const Offer&> NEW_OFFER_SHOWN; // while it is open
};
void AddEndlessOfferWindow(ModuleManager& modules);

}
