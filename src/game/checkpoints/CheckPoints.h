#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The fair on the board: balloons bring points, and points bring prizes.
void InstallCheckPoints(IContext& game);

}
