#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The player's friends, and how he finds them.
void InstallFriends(IContext& game);

}
