#pragma once

#include "base/Namespaces.h"

#include <cmath>

namespace Base {

// The value, but never below 0 or above 1. What is no number counts as 0.
inline float Clamp01(float value)
{
    return value > 0 ? (value < 1 ? value : 1.f) : 0.f;
}

// The value at `part` of the way from `a` to `b`, also before the one and beyond the other.
template <class T> T Mix(const T& a, const T& b, float part)
{
    return a + (b - a) * part;
}

// The same, but never before `a` or beyond `b`.
template <class T> T Lerp(const T& a, const T& b, float part)
{
    return Mix(a, b, Clamp01(part));
}

// Halves go to the even neighbour: 0.5 gives 0, 1.5 and 2.5 give 2.
inline double RoundToEven(double value)
{
    return std::nearbyint(value);
}
inline int32_t RoundToInt(float value)
{
    return static_cast<int32_t>(std::nearbyint(value));
}

}
