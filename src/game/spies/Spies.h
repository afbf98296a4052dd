#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Spies of other players on the board. The token drives them away.
void InstallSpies(IContext& game);

}
