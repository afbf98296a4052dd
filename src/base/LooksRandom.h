#pragma once

#include "base/Vector.h"

namespace Base {

// Chance for sparks and wobbles. Never for anything that the rules decide.
namespace LooksRandom {

void Seed(uint32_t seed);

float Range(float min, float max);          // both ends may come
int32_t Range(int32_t min, int32_t beyond); // the upper end never comes; an empty range gives `min`
Vec3 InSphere();                            // of radius 1

}

}
