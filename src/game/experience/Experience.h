#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The player's levels, and what they improve.
void InstallExperience(IContext& game);

}
