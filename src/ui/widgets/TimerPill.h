#pragma once

#include "engine/assets/Build.h"

namespace Game {

using namespace Engine;

// How long something lasts, as a text `timer` in a place of its own. On paper it's a well.
void BuildTimer(Build& b, const Place& place = {}, const Plate& plate = Theme::pill);

}
