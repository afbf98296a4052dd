#pragma once

#include "framework/context/IContext.h"

namespace Game {

// A present for each day on which the player comes.
void InstallCalendar(IContext& game);

}
