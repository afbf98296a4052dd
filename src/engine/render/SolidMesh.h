#pragma once

#include "base/Color.h"
#include "base/Vector.h"

namespace Engine {

// All fit into a cube of size 1 around the origin and are convex. Plane and disc lie flat, the round ones
// stand upright.
enum class SolidKind { Box, Die, Plane, Disc, Cylinder, Sphere, Cone };

struct SolidFace {
    std::vector<Vec3> points;
    Vec3 normal;
    Color tint; // multiplied with the solid's colour
};

// In an order in which later faces may lie on earlier ones.
const std::vector<SolidFace>& FacesOf(SolidKind kind);

// Where a die carries a number from 1 to 6, seen from its middle.
Vec3 DieSide(int32_t number);

}
