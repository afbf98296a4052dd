#pragma once

#include "framework/context/IContext.h"

namespace Game {

// What all events have in common that last a day or so.
void InstallEvents(IContext& game);

}
