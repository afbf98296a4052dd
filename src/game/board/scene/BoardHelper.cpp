/*
 * Turns a cell's number into its place and headings on a square ring that stands on one corner,
 * and keeps points within the field inside.
 */
#include "game/board/scene/BoardHelper.h"

#include "base/Numbers.h"
#include "base/Rotation.h"

#include <glm/gtc/quaternion.hpp>

namespace Game {

Vec3 BoardHelper::GetCellPosition(int32_t cell)
{
    constexpr Vec3 corners[] = {{0, 0, -1}, {-1, 0, 0}, {0, 0, 1}, {1, 0, 0}};
    int32_t side = cell / edgeSize, step = cell % edgeSize;
    // Half a corner comes first, then the cells: step 1 lies 0.475 + 0.27 = 0.745 along a side of
    // 5.27.
    float way = step == 0 ? 0 : (cellDepth / 2 + (step - 0.5f) * cellWidth) / sideLength;
    return Mix(corners[side], corners[(side + 1) % 4], way) * (sideLength / std::sqrt(2.f));
}

float BoardHelper::GetCellViewRotation(int32_t cell)
{
    return IsCorner(cell) || cell / edgeSize % 2 == 0 ? 45 : -45;
}

Quat BoardHelper::GetCellDirection(int32_t cell)
{
    return Rotation::About({0, 1, 0}, 90.f * float(cell / edgeSize) - 45);
}

Vec3 BoardHelper::GetPositionInCenterField(const Vec3& position)
{
    // Turned by 45 degrees, the field's sides follow the axes, so x and z can be clamped
    // separately: (3, 0, 0) becomes (2.5, 0, 0). Height is dropped.
    constexpr float half = 2.5f / std::numbers::sqrt2_v<float>;
    Quat turn = Rotation::About({0, 1, 0}, 45);
    Vec3 turned = turn * position;
    return glm::inverse(turn) * glm::clamp(turned, {-half, 0, -half}, {half, 0, half});
}

}
