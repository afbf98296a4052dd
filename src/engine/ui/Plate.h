#pragma once

#include "base/Rect.h"

#include "base/Color.h"

namespace Engine {

// What something looks like that has no picture: a piece of coloured paper. What is thick has a darker edge
// below and a thin light one above, both within its rectangle, and sinks by the darker one when it is
// pressed.
struct Plate {
    Color color;
    std::optional<Color> top; // into which its colour passes towards the upper edge
    float corners = 0;
    std::optional<Edge> roundAt; // only the two corners there
    float taper = 0;             // how much narrower it is above, up to 1 for a triangle
    float rim = 0;               // above 0 only a flat rim is shown, which is so wide
    float edge = 0;
    float shadow = 0; // how far it reaches below the rectangle

    bool operator==(const Plate&) const = default;
};

}
