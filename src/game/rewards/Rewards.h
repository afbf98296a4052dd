#pragma once

#include "framework/context/IContext.h"

namespace Game {

// How the player gets what he has won.
void InstallRewards(IContext& game);

}
