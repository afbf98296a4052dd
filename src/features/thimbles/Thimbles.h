#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The porter's cups.
void InstallThimbles(IContext& game);

}
