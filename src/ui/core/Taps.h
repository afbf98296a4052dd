#pragma once

#include "base/Waits.h"

namespace Game {

// A finger has come down in this frame, wherever that is, and touches aren't locked.
bool IsTouchedAnew();

// The same, or a key of a keyboard.
bool IsPressedAnew();

// A pause for the player to look. A tap ends it; each tap ends one.
ConditionWait SecondsOrTap(double seconds);

}
