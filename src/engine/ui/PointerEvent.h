#pragma once

#include "base/Vector.h"

namespace Engine {

// What a finger or the mouse with its left button does. A plain value: it can be kept and handed on to
// another handler.
struct PointerEvent {
    int64_t finger = 0;   // as in `Touch`
    Vec2 position{};      // on the screen, in pixels from the lower left
    Vec2 pressPosition{}; // where the finger went down
    Vec2 delta{};         // since the last frame; a handler may change it for whom it hands the event to
    float wheel = 0;      // turns; above 0 away from the player
};

// A component derives from those that it wants to know of. For each kind the nearest object upwards that has
// such a component gets the event, so a list can be dragged by the buttons in it.

class PressHandler {
public:
    virtual ~PressHandler() = default;
    virtual void OnPointerDown(PointerEvent& event) {}
    virtual void OnPointerUp(PointerEvent& event) {} // also when the press becomes a drag or is taken away
};

class ClickHandler {
public:
    virtual ~ClickHandler() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0; // down and up on the same thing, without a drag
};

class MoveHandler {
public:
    virtual ~MoveHandler() = default;
    virtual void OnPointerMove(PointerEvent& event) = 0; // over it, pressed or not
};

class DragHandler {
public:
    virtual ~DragHandler() = default;
    // Whoever isn't dragged by this finger leaves it to what lies around.
    virtual bool IsDraggedBy(int64_t finger) const { return true; }
    virtual void OnPotentialDrag(PointerEvent& event) {} // pressed, not yet moved
    virtual void OnBeginDrag(PointerEvent& event) {}
    virtual void OnDrag(PointerEvent& event) = 0;
    virtual void OnEndDrag(PointerEvent& event) {}
};

class WheelHandler {
public:
    virtual ~WheelHandler() = default;
    virtual void OnWheel(PointerEvent& event) = 0;
};

}
