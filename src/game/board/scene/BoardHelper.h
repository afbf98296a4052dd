#pragma once

#include "base/Vector.h"

// The ring of cells. They are numbered in the direction of play, and each side begins with a corner: cell 0
// lies nearest to the camera, 9 on the left, 18 far away, 27 on the right. The board's middle is the world's
// origin.
namespace Game::BoardHelper {

inline constexpr int32_t boardSize = 36;
inline constexpr int32_t edgeSize = boardSize / 4;

inline constexpr float cellWidth = 0.54f, cellDepth = 0.95f; // corners are as wide as they are deep
inline constexpr float cellHeight = 0.102f;
inline constexpr float lawnHeight = 0.042f; // what stands any deeper may be drawn under it
inline constexpr float sideLength = (edgeSize - 1) * cellWidth + cellDepth; // from corner to corner

constexpr bool IsCorner(int32_t cell)
{
    return cell % edgeSize == 0;
}
constexpr int32_t GetNextCellId(int32_t cell)
{
    return (cell + 1) % boardSize;
}
constexpr int32_t GetCellsSum(int32_t cell, int32_t steps)
{
    return (cell + steps) % boardSize;
}
constexpr int32_t GetCellsCount(int32_t from, int32_t to)
{
    return to - from + (to < from ? boardSize : 0);
}

Vec3 GetCellPosition(int32_t cell);
// Returns degrees about the upright axis. The cell's far end, its +z, lies away from the camera, so that what
// stands there hides nothing.
float GetCellViewRotation(int32_t cell);
Quat GetCellDirection(int32_t cell); // where the token looks

// The nearest point of the square between the cells.
Vec3 GetPositionInCenterField(const Vec3& position);

}
