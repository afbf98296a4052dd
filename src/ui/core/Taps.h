#pragma once

#include "base/Waits.h"

namespace Game {

// Whether a finger has come down in this frame, wherever that is. None counts while touches are locked.
bool IsTouchedAnew();

// The same for a finger or a key of a keyboard.
bool IsPressedAnew();

// A pause for the player to look. A tap ends it, but not the quick second one of what has led here.
ConditionWait SecondsOrTap(double seconds);

}
