#pragma once

#include "game/shop/OfferWindows.h"

namespace Game {

// Explains how the pig gets on.
struct PiggyPathInfoPopupData : WindowData<WindowId::PiggyPathInfoPopup> {};
void AddPiggyPathWindows(ModuleManager& modules);

}
