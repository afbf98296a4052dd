#pragma once

#include "engine/assets/Build.h"

namespace Game {

// A safe of steel. `inside` builds what is in it, `onDoor` what is on its door. The place needs a size.
void BuildSafe(Build& b, const Place& place, const Build::Children& inside, const Build::Children& onDoor);

// A round window in the door, through which something shines.
void BuildPorthole(Build& b, const Place& place, const Build::Children& behind);

}
