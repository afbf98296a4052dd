#pragma once

#include "base/Rect.h"

namespace Game {

// A piece of the mascot's way over the board: a curve that begins where the last one has ended. All of it
// lies on the ground, and a zone's y is the z of that.
class RouteHelper {
public:
    RouteHelper(const Vec3& start, const Rect& zone);       // the first piece
    RouteHelper(const RouteHelper& last, const Rect& zone); // stays within the zone
    // Leads around the middle of the board.
    RouteHelper(const RouteHelper& last, float radius, const Vec3& boardCenter);

    // Goes on by `way` and returns the place there. None at the end of the piece.
    std::optional<Vec3> GoOn(float way);

private:
    Vec3 GetBezier(float part) const;
    void Measure();

    Vec3 _p1, _p2, _p3, _p4;
    float _length = 0;
    float _way = 0; // how much of it is done
};

}
