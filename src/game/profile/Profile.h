#pragma once

#include "framework/context/IContext.h"

namespace Game {

// How the player looks to others, and what he gets for friends who come.
void InstallProfile(IContext& game);

}
