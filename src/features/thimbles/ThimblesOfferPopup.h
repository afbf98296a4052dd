#pragma once

#include "game/shop/OfferWindows.h"

namespace Game {

// Sells more tokens while the event goes on.
struct EventThimblesOfferPopupData : OfferWindowData<"EventThimblesOfferPopup"> {
    DateTime EventEnd;
};
void AddThimblesOfferPopup(ModuleManager& modules);

}
