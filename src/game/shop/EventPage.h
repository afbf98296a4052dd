#pragma once

#include "engine/assets/Build.h"

namespace Game {

// A page for an event that pays. Its view has the counters to which that flies, `counters`, the text `title`,
// and the buttons `info` and `close`.
void BuildEventPage(Build& b, const Color& color, const Color& top, const Build::Children& children);

}
