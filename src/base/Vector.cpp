/*
 * Writes vectors and quaternions as text; the format behind the colon applies to each joined
 * number, so 0.126 and 3 give "(0.13, 3.00)", and a quaternion's w comes last.
 */
#include "base/Vector.h"

#include <fmt/ranges.h>

namespace Base {

static std::string Join(std::initializer_list<float> numbers)
{
    return fmt::format("({:.2f})", fmt::join(numbers, ", "));
}

std::string ToString(const Vec2& vector)
{
    return Join({vector.x, vector.y});
}
std::string ToString(const Vec3& vector)
{
    return Join({vector.x, vector.y, vector.z});
}
std::string ToString(const Vec4& vector)
{
    return Join({vector.x, vector.y, vector.z, vector.w});
}
std::string ToString(const Quat& rotation)
{
    return Join({rotation.x, rotation.y, rotation.z, rotation.w});
}

}
