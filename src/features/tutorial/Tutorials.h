#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Explains the game while it is played.
void InstallTutorials(IContext& game);

}
