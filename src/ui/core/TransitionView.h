#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Fields.h"
#include "engine/ui/LayoutRect.h"

namespace Game {

// Two sides that meet in the middle of the screen and part again. Each may consist of several parts, with
// something between them that stays where it is. The template fills what is behind them, so that nothing there
// can be touched while they move.
class TransitionView : public Component {
public:
    SLOTS(LayoutRect, leftSide);
    SLOTS(LayoutRect, rightSide);

    Tween Show(); // ends when they hide everything
    void Cover(); // at once
    virtual Tween Hide();
    bool IsVisible() const { return Object()->IsActive(); }

private:
    Tween SlideTo(float way);
    void PlaceSides(float way);
    float WayOut() const;

    float _way = 0; // of each side, from where they meet
};

}
