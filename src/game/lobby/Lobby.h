#pragma once

#include "framework/context/IContext.h"

namespace Game {

// What lies around the board: counters, buttons and the menu.
void InstallLobby(IContext& game);

}
