#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The city that the player builds with the money from the board.
void InstallCity(IContext& game);

}
