#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Shields, which protect the city from attacks.
void InstallShields(IContext& game);

}
