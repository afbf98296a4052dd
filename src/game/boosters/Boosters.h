#pragma once

#include "framework/context/IContext.h"

namespace Game {

// What speeds the player up for a while.
void InstallBoosters(IContext& game);

}
