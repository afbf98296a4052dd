#pragma once

#include "framework/context/IContext.h"

namespace Game {

// What keeps attacks off the city.
void InstallShields(IContext& game);

}
