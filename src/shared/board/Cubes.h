#pragma once

#include "shared/board/GameContext.h"

namespace Shared::Board {

// Throws the dice: one face for each. `predefined` tells whether their sum was written in the script.
List<int32_t> GetCubes(GameContext& game, PlayStrategyType playStrategy, bool& predefined);

}
