#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Tells the people who make the game what players do in it. Nobody else depends on it.
void InstallAnalytics(IContext& game);

}
