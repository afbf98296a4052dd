#pragma once

#include "base/Vector.h"

namespace Game {

// Corners of the screen that open something when they are tapped one after the other, whatever was tapped
// before.
class TapCode {
public:
    explicit TapCode(std::vector<Vec2> corners)
        : _corners(std::move(corners)) {} // 0 to 1 from the lower left

    // Whether this tap was the last one. It counts so far around the corner, in pixels.
    bool Hear(Vec2 tap, Vec2 reach);

private:
    std::vector<Vec2> _corners;
    size_t _heard = 0;
};

}
