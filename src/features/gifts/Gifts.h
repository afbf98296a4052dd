#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Letters with presents.
void InstallGifts(IContext& game);

}
