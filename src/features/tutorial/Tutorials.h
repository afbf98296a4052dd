#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Tutorials, which explain the game while it is played.
void InstallTutorials(IContext& game);

}
