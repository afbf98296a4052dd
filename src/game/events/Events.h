#pragma once

#include "framework/context/IContext.h"

namespace Game {

// What the events that last a day or so have in common.
void InstallEvents(IContext& game);

}
