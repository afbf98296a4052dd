#pragma once

#include "framework/context/IContext.h"

namespace Game {

// A path of prizes that can be bought, and that throws lead along.
void InstallPiggyPath(IContext& game);

}
