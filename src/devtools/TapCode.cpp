/*
 * Follows taps through the corners of a code and keeps in `_heard` how many have matched so far.
 */
#include "devtools/TapCode.h"

#include "engine/platform/Screen.h"

namespace Game {

bool TapCode::Hear(Vec2 tap, Vec2 reach)
{
    auto isIn = [&](Vec2 corner) {
        Vec2 way = abs(tap - corner * Screen::Area().Size());
        return way.x < reach.x && way.y < reach.y;
    };
    // A tap that misses the expected corner can still begin the code anew: it counts as 1 at the
    // first corner and as 0 elsewhere.
    _heard = isIn(_corners[_heard]) ? _heard + 1 : isIn(_corners[0]);
    bool isComplete = _heard == _corners.size();
    if (isComplete)
        _heard = 0;
    return isComplete;
}

}
