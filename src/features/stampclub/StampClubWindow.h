#pragma once

#include "game/shop/OfferWindows.h"

namespace Game {

void AddStampClubWindow(ModuleManager& modules);

}
