#pragma once

#include "game/shop/OfferWindows.h"

namespace Game {

// Explains how the pig gets on.
struct PiggyPathInfoPopupData : WindowData<"PiggyPathInfoPopup"> {};
void AddPiggyPathWindows(ModuleManager& modules);

}
