#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The city that the player builds with what the board brings.
void InstallCity(IContext& game);

}
