#pragma once

#include "framework/context/IContext.h"

namespace Game {

// What the player owns, and how it becomes his.
void InstallItems(IContext& game);

}
