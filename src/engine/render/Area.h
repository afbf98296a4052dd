#pragma once

#include "base/Color.h"
#include "base/Numbers.h"
#include "base/Rect.h"

namespace Engine {

class Texture;

// A rectangle with all that a flat design needs: rounded corners, a hole, a part of its round.
struct Area {
    Rect rect;
    float radius = 0;            // of the corners; half of the shorter side makes them meet
    std::optional<Edge> roundAt; // only the two corners there are round
    float taper = 0;             // how much narrower it is above; 1 makes a triangle, which has no hole

    Rect hole; // inside of the rectangle; nothing is cut out when it is empty
    float holeRadius = 0;

    float part = 1;   // how much of the round around the centre is shown
    float start = 90; // where it begins, in degrees from +x to +y
    bool clockwise = true;

    float softness = 0; // how wide the edge fades out, as a shadow's does; at least one pixel

    // Only the rim, `width` wide.
    static Area Frame(const Rect& rect, float radius, float width);
};

// What an area is covered with. The picture is stretched over the whole rectangle and multiplied by the
// colour.
struct Paint {
    Color lowerLeft, upperLeft, upperRight, lowerRight;
    const Texture* texture = nullptr;
    Rect source{0, 0, 1, 1}; // the part of the picture, from its lower left corner

    Paint(Color color = Colors::white) : Paint(color, color) {}
    Paint(Color bottom, Color top) : lowerLeft(bottom), upperLeft(top), upperRight(top), lowerRight(bottom) {}
    explicit Paint(const Texture& texture, Color color = Colors::white) : Paint(color)
    {
        this->texture = &texture;
    }

    bool IsPlain() const
    {
        return lowerLeft == upperLeft && upperLeft == upperRight && upperRight == lowerRight;
    }
    // `part` of the way from the left and from below.
    Color ColorAt(Vec2 part) const
    {
        return Mix(Mix(lowerLeft, lowerRight, part.x), Mix(upperLeft, upperRight, part.x), part.y);
    }
};

}
