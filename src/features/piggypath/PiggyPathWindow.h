#pragma once

#include "game/shop/OfferWindows.h"

namespace Game {

// How one gets on.
struct PiggyPathInfoPopupData : WindowData<WindowId::PiggyPathInfoPopup> {};
void AddPiggyPathWindows(ModuleManager& modules);

}
