#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The games that cells begin, and the van that some of them fill.
void InstallCells(IContext& game);

}
