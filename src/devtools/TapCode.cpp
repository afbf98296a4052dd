#include "devtools/TapCode.h"

#include "engine/platform/Screen.h"

namespace Game {

bool TapCode::Hear(Vec2 tap, Vec2 reach)
{
    Vec2 way = abs(tap - _corners[_heard] * Screen::Area().Size());
    _heard = way.x < reach.x && way.y < reach.y ? _heard + 1 : 0;
    bool isComplete = _heard == _corners.size();
    if (isComplete)
        _heard = 0;
    return isComplete;
}

}
