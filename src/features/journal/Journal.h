#pragma once

#include "framework/context/IContext.h"

namespace Game {

// What other players did to this one.
void InstallJournal(IContext& game);

}
