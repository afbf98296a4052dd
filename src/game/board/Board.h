#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The throws of the dice, what they cost and bring, and the board on which all that is seen.
void InstallBoard(IContext& game);

}
