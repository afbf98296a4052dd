#pragma once

#include "engine/assets/Build.h"

namespace Game {

// How far the counter of a stall is below the upper edge.
float CounterOfStall();

// A stall of the market, which fills the screen. On it are the title, the time left and a ×. `inside` is what
// stands behind the counter, and `before` what stands on it and hangs below.
void BuildStall(Build& b, const Color& cloth, const Build::Children& inside, const Build::Children& before);

}
