#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The player's levels, and what grows with them.
void InstallExperience(IContext& game);

}
