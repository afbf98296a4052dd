#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The wheel of fortune.
void InstallWheel(IContext& game);

}
