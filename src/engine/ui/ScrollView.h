#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/LayoutRect.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/Slider.h"

namespace Engine {

// Shows a part of a larger content that the player drags. Let go, the content rolls on and comes back from
// beyond its ends.
class ScrollView : public Component, public DragHandler, public WheelHandler {
public:
    using Needs = LayoutRect;

    Event<Vec2> SCROLLED;
    SLOT(LayoutRect, content);          // below the viewport
    OPTIONAL(LayoutRect, viewport);     // none: its own rectangle
    OPTIONAL(Scrollbar, horizontalBar); // only seen while there is something to scroll
    OPTIONAL(Scrollbar, verticalBar);

    bool horizontal = false;
    bool vertical = true;

    // The part that is seen, from (0, 0) left and at the bottom to (1, 1) right and at the top.
    Vec2 Position() const;
    void SetPosition(const Vec2& position);
    void SetPosition(Axis axis, float position);
    void BringIntoView(const Ref<LayoutRect>& part); // as far as there is room for it

    Vec2 Velocity() const { return _velocity; } // units in a second
    virtual void StopMovement() { _velocity = {}; }
    bool IsDragged() const { return _finger.has_value(); }
    void LetGo() { _finger.reset(); } // as if the finger was lifted

    void OnPotentialDrag(PointerEvent& event) override { StopMovement(); }
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

protected:
    static constexpr float noise = 0.01f; // shorter ways are errors of reckoning

    // All movement comes through here.
    virtual void SetContentPosition(const Vec2& anchoredPosition);
    Ref<LayoutRect> ShownRect() const { return viewport ? Ref<LayoutRect>(viewport) : RectOf(*this); }
    // The rectangle of the content or a part of it, seen from the viewport.
    Rect Seen(const Ref<LayoutRect>& part) const;
    // Between these corners lies all that there is to scroll.
    struct Ends {
        Vec2 min, max;
    };
    virtual Ends SeenEnds() const;
    // Moves the content without scrolling, for who moves all that is in it the other way.
    void MoveOrigin(const Vec2& way);
    // How far the content must move until no end of it leaves a gap.
    Vec2 MissingWay() const;
    void MoveBy(const Vec2& way); // only along the axes that are free
    // Moves the content while nobody drags it.
    virtual void Roll(float seconds);

private:
    void FollowBar(float);
    void ShowBars();

    std::optional<int64_t> _finger; // that drags it; another one changes nothing
    Vec2 _fingerPlace{};            // on the screen
    Vec2 _wantedPlace{};            // where the content would be if it had no ends
    Vec2 _velocity{};
    Vec2 _toldPosition{}; // of the content, at the last SCROLLED
};

}
