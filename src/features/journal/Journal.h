#pragma once

#include "framework/context/IContext.h"

namespace Game {

// What others did to the player, and what his friends do.
void InstallJournal(IContext& game);

}
