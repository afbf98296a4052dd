#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Spies on the board, who tell of banks.
void InstallSpies(IContext& game);

}
