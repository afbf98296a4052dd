#pragma once

#include "base/Vector.h"

namespace Engine {

// Moves, turns, scales and slants flat things: where the axes and the origin end up.
struct Affine {
    Vec2 x{1, 0}, y{0, 1}, origin{0, 0};

    Vec2 operator()(Vec2 point) const { return x * point.x + y * point.y + origin; }

    // `inner` first, then this.
    Affine operator*(const Affine& inner) const
    {
        return {x * inner.x.x + y * inner.x.y, x * inner.y.x + y * inner.y.y, (*this)(inner.origin)};
    }
};

}
