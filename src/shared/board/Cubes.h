#pragma once

#include "shared/board/BoardGame.h"

namespace Shared::Board {

// Throws the dice: one face for each. `predefined` tells whether their sum was written in the script.
List<int32_t> ThrowCubes(BoardGame& game, PlayStrategyType playStrategy, bool& predefined);
}
