#pragma once

#include "framework/context/IContext.h"

namespace Game {

// What the player owns, and how things are added to it.
void InstallItems(IContext& game);

}
