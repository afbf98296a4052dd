#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Where the player's cities lie, who lives there, and how all that looks: around the board, in the streets
// and on the map.
void InstallPlaces(IContext& game);

}
