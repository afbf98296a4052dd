#pragma once

#include "engine/assets/Build.h"

namespace Game {

// Builds a text `timer` on a plate of its own, which shows how long something lasts.
void BuildTimer(Build& b, const Place& place = {}, const Plate& plate = Theme::pill);

}
