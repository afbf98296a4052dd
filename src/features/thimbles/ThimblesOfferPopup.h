#pragma once

#include "game/shop/OfferWindows.h"

namespace Game {

// More tokens, as long as the event goes on.
struct EventThimblesOfferPopupData : OfferWindowData<WindowId::EventThimblesOfferPopup> {
    DateTime EventEnd;
};
void AddThimblesOfferPopup(ModuleManager& modules);

}
