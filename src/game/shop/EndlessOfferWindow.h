#pragma once

#include "game/shop/OfferItemInfo.h"
#include "game/shop/OfferLogicInfo.h"
#include "ui/windows/WindowData.h"

namespace Game {

// A chain of offers. Only the first can be bought, and that unlocks the next one.
struct EndlessOfferWindowData : WindowData<"EndlessOfferWindow"> {
    EndlessOfferInfo ChainInfo;
    PlacementOfferData From;
    Event<const Offer&> NEW_OFFER_SHOWN; // while it is open
    void TellNewOffer(const Offer& offer) { NEW_OFFER_SHOWN.Invoke(offer); }
};
void AddEndlessOfferWindow(ModuleManager& modules);

}
