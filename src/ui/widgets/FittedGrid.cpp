/*
 * Tries every number of columns, keeps the one that allows the largest scale, and then reckons
 * places from the middle of the grid.
 */
#include "ui/widgets/FittedGrid.h"

#include "engine/assets/Theme.h"

namespace Game {

FittedGrid::FittedGrid(size_t count, Vec2 cellSize, Vec2 room, float largestScale) : _count(int32_t(count))
{
    for (int32_t columns = 1; columns <= _count; ++columns) {
        // Rounded up: seven cells in three columns need three rows.
        int32_t rows = (_count + columns - 1) / columns;
        Vec2 size = Vec2(columns, rows) * (cellSize + Theme::gap) - Theme::gap;
        float scale = std::min({room.x / size.x, room.y / size.y, largestScale});
        // On a tie the fewer columns stay. Without cells the loop doesn't run, and scale and size
        // remain zero.
        if (scale > _scale) {
            _scale = scale;
            _columns = columns;
            _size = size * scale;
        }
    }
    _step = (cellSize + Theme::gap) * _scale;
    _top = (_size.y - cellSize.y * _scale) / 2;
}

Vec2 FittedGrid::PlaceOf(size_t cell) const
{
    auto index = int32_t(cell);
    // The last row may hold fewer cells: of seven in three columns, the last is alone, so its x is
    // 0.
    int32_t row = index / _columns, inRow = std::min(_columns, _count - row * _columns);
    return {(float(index % _columns) - float(inRow - 1) / 2) * _step.x, _top - float(row) * _step.y};
}

}
