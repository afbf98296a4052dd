#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Other players, and attacks on their cities.
void InstallAttack(IContext& game);

}
