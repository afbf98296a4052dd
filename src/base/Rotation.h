#pragma once

#include "base/Vector.h"

namespace Base {

// Rotations in degrees. +y is up, +z forward, -x left; a positive turn about y takes +x towards -z.
namespace Rotation {

// Turns about z first, then x, then y.
Quat FromEuler(const Vec3& degrees);
// Each angle from 0 up to, not including, 360.
Vec3 ToEuler(const Quat& rotation);

Quat About(const Vec3& axis, float degrees);

// Turns +z towards `forward` and +y as far as possible towards `up`. A zero vector gives no rotation.
Quat Look(const Vec3& forward, const Vec3& up = {0, 1, 0});

// The shortest way from one direction to the other.
Quat Between(const Vec3& from, const Vec3& to);

// The rotation at a part of the shortest way from `a` to `b`, never outside of it.
Quat Slerp(const Quat& a, const Quat& b, float part);

float Angle(const Quat& a, const Quat& b);
float Angle(const Vec3& a, const Vec3& b);
float Angle(const Vec2& a, const Vec2& b);

}

}
