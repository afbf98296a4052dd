#pragma once

#include "base/Namespaces.h"

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

namespace Base {

// Zero unless set; a quaternion and a matrix then change nothing. dot, cross, distance and length(v) are
// found without a prefix; mind that v.length() is the number of components.
using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

// The direction of a vector; zero for one of 1e-5 or shorter.
template <int size> glm::vec<size, float> Normalized(const glm::vec<size, float>& vector)
{
    float length = glm::length(vector);
    return length > 1e-5f ? vector / length : glm::vec<size, float>(0.f);
}

// "(1.00, -2.50)"
std::string ToString(const Vec2& vector);
std::string ToString(const Vec3& vector);
std::string ToString(const Vec4& vector);
std::string ToString(const Quat& rotation);

}
