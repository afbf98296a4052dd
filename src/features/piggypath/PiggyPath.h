#pragma once

#include "framework/context/IContext.h"

namespace Game {

// A path with prizes. The player buys it, and throws lead along it.
void InstallPiggyPath(IContext& game);

}
