#pragma once

#include "engine/ui/LayoutRect.h"

namespace Engine {

// Where a part of a view lies within its parent. Without a size it gets one that suits its kind.
struct Place {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
    Vec2 pivot{0.5f, 0.5f};
    Vec2 position{};
    Vec2 size{}; // where the anchors differ, how much larger than the space between them
    bool hasSize = false;
    float turn = 0;
    Vec2 scale{1, 1};

    Place Sized(float width, float height) const;
    Place Moved(float x, float y) const;
    // Turns or scales it about its own middle.
    Place Turned(float degrees) const; // counter-clockwise
    Place Scaled(float factor) const { return Scaled(factor, factor); }
    Place Scaled(float x, float y) const; // below 0 it is mirrored

    void ApplyTo(LayoutRect& rect) const;
};

// The words in which templates place things. They say `using namespace Placement`.
namespace Placement {

// A place in the middle, or so far right of it and above it.
Place Size(float width, float height);
Place Centre(float x = 0, float y = 0);

// A place in the middle of an edge, so far away from it.
Place Top(float distance = 0);
Place Bottom(float distance = 0);
Place Left(float distance = 0);
Place Right(float distance = 0);
// A place in the middle of an edge, half of it on either side.
Place On(Edge edge);
Place Corner(Edge horizontal, Edge vertical, float x = 0, float y = 0);

// A place as large as the parent, less a margin.
Place Stretch(float left, float top, float right, float bottom);
Place Fill();

}

}
