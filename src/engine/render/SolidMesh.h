#pragma once

#include "base/Color.h"
#include "base/Vector.h"

namespace Engine {

// All fit into a cube of size 1 around the origin and are convex. Plane, disc and shadow lie flat, the round
// ones stand upright, the ridge of a roof runs along z. A block is a box whose upright edges are round.
enum class SolidKind { Box, Die, Plane, Disc, Cylinder, Sphere, Cone, Block, Roof, Shadow };

struct SolidPoint {
    Vec3 place;
    Vec3 normal;     // of the surface that the faces stand for
    float cover = 1; // how much of the colour is seen
};

struct SolidFace {
    std::vector<SolidPoint> points;
    Vec3 normal;
    Color tint;                 // multiplied with the solid's colour
    std::vector<size_t> beyond; // for each side the face that makes a soft rim needless if it is seen
};

// The faces in an order in which later ones may lie on earlier ones. What is round has more of them when it
// is shown larger.
const std::vector<SolidFace>& FacesOf(SolidKind kind, float pixels);

// The direction from a die's middle to the side with a number from 1 to 6.
Vec3 DieSide(int32_t number);

}
