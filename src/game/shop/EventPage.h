#pragma once

#include "engine/assets/Build.h"

namespace Game {

// A page for an event with prizes. Its view has the `counters` to which they fly, the text `title` with an
// `OfferPictureView` beside it, `picture`, and the buttons `info` and `close`.
void BuildEventPage(Build& b, const Color& color, const Color& top, const Build::Children& children);

}
