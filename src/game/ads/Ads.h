#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Advertisements that the player watches for a reward, and some that come by themselves.
void InstallAds(IContext& game);

}
