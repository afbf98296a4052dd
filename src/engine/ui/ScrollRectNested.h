#pragma once

#include "engine/ui/ScrollView.h"

namespace Engine {

// A list within another one. When it can't go on, the finger drags the one around it, and turns back to this
// one. For a window with a list in its list; so far `PageScroll` does where two lists meet.
class ScrollRectNested : public ScrollView {
public:
    OPTIONAL(ScrollView, parentScroll);

    // The ends of `Position`. Beyond them the list around this one moves.
    Vec2 minLimit{0.001f, 0.001f}, maxLimit{0.999f, 0.999f};

    void OnPotentialDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnDisable() override;

private:
    bool IsAtEnd(const Vec2& way) const;

    bool _isParentDragged = false;
};

}
