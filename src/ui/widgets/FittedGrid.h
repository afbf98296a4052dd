#pragma once

#include "base/Vector.h"

namespace Game {

// The places of equal cells that are as large as a room allows. However wide or high it is, they find the
// best number of columns.
class FittedGrid {
public:
    FittedGrid(size_t count, Vec2 cellSize, Vec2 room, float largestScale);

    float Scale() const { return _scale; }
    Vec2 Size() const { return _size; }
    Vec2 PlaceOf(size_t cell) const; // from the middle; the last row is centred

private:
    int32_t _count;
    int32_t _columns = 1;
    float _scale = 0;
    Vec2 _step{}, _size{};
    float _top = 0; // the middle of the first row
};

}
