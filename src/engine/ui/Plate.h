#pragma once

#include "base/Color.h"

namespace Engine {

// How something lies there that has no picture. What is thick has a darker edge below and a thin light one
// above, both within its rectangle, and sinks by the darker one when it is pressed.
struct Plate {
    Color color;
    float corners = 0;
    float edge = 0;
    float shadow = 0; // how far it reaches below the rectangle

    bool operator==(const Plate&) const = default;
};

}
