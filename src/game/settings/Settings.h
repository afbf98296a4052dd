#pragma once

#include "framework/context/IContext.h"

namespace Game {

// What the player may choose for this device, and what the player thinks of the game.
void InstallSettings(IContext& game);

}
