#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Tells the makers of the game what players do in it. No other feature depends on it.
void InstallAnalytics(IContext& game);

}
