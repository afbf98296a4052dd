#pragma once

#include "base/Vector.h"

namespace Base {

enum class Edge : uint8_t { Left, Right, Top, Bottom };

// A rectangle with its position at the lower left.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static Rect Between(Vec2 min, Vec2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

    Vec2 Min() const { return {x, y}; }
    Vec2 Max() const { return {x + width, y + height}; }
    Vec2 Size() const { return {width, height}; }
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }

    // Left and lower edges belong to the rectangle, right and upper ones do not.
    bool Contains(Vec2 point) const
    {
        return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;
    }
    bool Overlaps(const Rect& other) const
    {
        return other.x < x + width && x < other.x + other.width && other.y < y + height &&
               y < other.y + other.height;
    }

    // The part that both cover; it is empty where they do not meet.
    Rect Intersection(const Rect& other) const;

    bool operator==(const Rect&) const = default;
};

// "(x 0.00, y 0.00, 1.00 x 1.00)"
std::string ToString(const Rect& rect);

}
