/*
 * Builds quaternions from Euler angles, axes or directions, turns them back into angles, and
 * blends and measures them. Angles come in and go out in degrees, while the trigonometry runs in
 * radians. Sines and cosines are clamped before asin or acos, since rounding may carry them just
 * past 1 and the result would not be a number.
 */
#include "base/Rotation.h"

#include "base/Numbers.h"

#include <glm/gtc/quaternion.hpp>

namespace Base {

// Rounding noise just below a full turn reads as 0.
static float FullTurn(float radians)
{
    float degrees = glm::degrees(radians);
    // The inverse functions give -180 to 180: -90 becomes 270, while -0.00005 becomes 0 and not
    // 359.99995.
    if (degrees < -1e-4f)
        return degrees + 360;
    return std::fmax(degrees, 0.f);
}

static float AngleBetween(float cosine)
{
    return glm::degrees(std::acos(glm::clamp(cosine, -1.f, 1.f)));
}

Quat Rotation::FromEuler(const Vec3& degrees)
{
    // The rightmost factor turns first.
    return About({0, 1, 0}, degrees.y) * About({1, 0, 0}, degrees.x) * About({0, 0, 1}, degrees.z);
}

Vec3 Rotation::ToEuler(const Quat& rotation)
{
    glm::mat3 axes = glm::mat3_cast(glm::normalize(rotation));
    // The turned +z has -sin(x) as its y part: an x angle of 30 leaves -0.5 there.
    float sine = glm::clamp(-axes[2][1], -1.f, 1.f);
    if (std::abs(sine) > 0.999999f) // straight up or down, y and z turn about the same axis
        return {FullTurn(std::asin(sine)), FullTurn(std::atan2(-axes[0][2], axes[0][0])), 0};
    return {FullTurn(std::asin(sine)), FullTurn(std::atan2(axes[2][0], axes[2][2])),
        FullTurn(std::atan2(axes[0][1], axes[1][1]))};
}

Quat Rotation::About(const Vec3& axis, float degrees)
{
    Vec3 direction = Normalized(axis);
    return direction == Vec3(0) ? Quat(1, 0, 0, 0) : glm::angleAxis(glm::radians(degrees), direction);
}

Quat Rotation::Look(const Vec3& forward, const Vec3& up)
{
    Vec3 z = Normalized(forward);
    if (z == Vec3(0))
        return {1, 0, 0, 0};
    Vec3 x = Normalized(glm::cross(up, z));
    if (x == Vec3(0))
        return Between({0, 0, 1}, z);
    return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

Quat Rotation::Between(const Vec3& from, const Vec3& to)
{
    Vec3 a = Normalized(from), b = Normalized(to);
    if (glm::dot(a, b) < -0.999999f) // opposite: any axis across will do
        return About(std::abs(a.y) < 0.9f ? glm::cross(a, Vec3(0, 1, 0)) : Vec3(1, 0, 0), 180);
    // For a right angle this is (1, axis), which normalizes to the half-angle form (0.707, 0.707 *
    // axis) without any acos.
    return glm::normalize(Quat(1 + glm::dot(a, b), glm::cross(a, b)));
}

Quat Rotation::Slerp(const Quat& a, const Quat& b, float part)
{
    return glm::slerp(a, b, Clamp01(part));
}

float Rotation::Angle(const Quat& a, const Quat& b)
{
    // q and -q are the same rotation, hence abs. The dot is the cosine of half the angle: 0.7071
    // gives 2 * 45 = 90.
    return 2 * AngleBetween(std::abs(glm::dot(a, b)));
}
float Rotation::Angle(const Vec3& a, const Vec3& b)
{
    return AngleBetween(glm::dot(Normalized(a), Normalized(b)));
}
float Rotation::Angle(const Vec2& a, const Vec2& b)
{
    return AngleBetween(glm::dot(Normalized(a), Normalized(b)));
}

}
