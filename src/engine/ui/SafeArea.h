#pragma once

#include "engine/ui/LayoutRect.h"

namespace Engine {

// Keeps its object clear of notches and rounded corners, and upright in the middle of a wide window. The
// parent covers the whole screen.
class SafeArea : public Component {
public:
    using Needs = LayoutRect;

    Vec2 maxSize{1440, 2700}; // from the shape of a tablet to that of the longest phones
    float leastWidth = 0;     // of what was built for a wide window; it shrinks where there is less room

    // Switched off, the object reaches that edge of the screen, whatever is cut out there. The sides have a
    // switch for each way in which a wide screen is held. On an upright one nothing is cut out at the sides.
    bool conformTop = true, conformBottom = true;
    bool conformLeftLsl = true, conformRightLsl = true; // landscape left
    bool conformLeftLsr = true, conformRightLsr = true; // landscape right

    void OnEnable() override { Fit(); }
    void OnUpdate() override { Fit(); }

private:
    Rect Room() const; // in units of the canvas
    void Fit();
};

}
