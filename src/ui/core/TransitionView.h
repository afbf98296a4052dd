#pragma once

#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"

namespace Game {

// Two sides that meet in the middle of the screen and part again. As long as they are there, nothing behind
// them can be touched.
class TransitionView : public Component {
public:
    SLOT(LayoutRect, leftSide);
    SLOT(LayoutRect, rightSide);

    Tween Show(); // ends when they hide everything
    void Cover(); // at once
    Tween Hide();
    bool IsVisible() const { return Object()->IsActive(); }

    // The children lie about the middle of the screen.
    static void BuildSides(
        Build& b, const Color& color, const Build::Children& onRight, const Build::Children& onLeft = {});

private:
    Tween SlideTo(float way);
    void PlaceSides(float way);
};

}
