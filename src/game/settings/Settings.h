#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The player's settings, and the question how the game is.
void InstallSettings(IContext& game);

}
