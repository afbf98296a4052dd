#pragma once

#include "base/Vector.h"

namespace Game {

// Corners of the screen that open something when they are tapped one after the other, whatever was tapped
// before.
class TapCode {
public:
    explicit TapCode(std::vector<Vec2> corners)
        : _corners(std::move(corners)) {} // each from 0 to 1, counted from the lower left

    // Takes a tap, and returns whether it was the last one of the code. It counts up to `reach` pixels around
    // the corner.
    bool Hear(Vec2 tap, Vec2 reach);

private:
    std::vector<Vec2> _corners;
    size_t _heard = 0;
};

}
