#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Boosters, which help the player for a while.
void InstallBoosters(IContext& game);

}
