#pragma once

#include "framework/context/IContext.h"

namespace Game {

// How the player looks to others: name, picture and token.
void InstallProfile(IContext& game);

}
