/*
 * Passes one finger back and forth between this list and the one around it. Both learn of a
 * possible drag at first; then OnDrag asks IsAtEnd at each event who is to move. Whenever the
 * answer changes, one list gets an end and the other a beginning, so only one of them follows the
 * finger.
 */
#include "engine/ui/ScrollRectNested.h"

namespace Engine {

void ScrollRectNested::OnPotentialDrag(PointerEvent& event)
{
    if (parentScroll)
        parentScroll->OnPotentialDrag(event);
    ScrollView::OnPotentialDrag(event);
}

// A finger that moves down pulls the content down, to its upper end.
bool ScrollRectNested::IsAtEnd(const Vec2& way) const
{
    Vec2 position = Position();
    auto isAtEnd = [&](int axis) {
        return (way[axis] < 0 && position[axis] > maxLimit[axis]) ||
               (way[axis] > 0 && position[axis] < minLimit[axis]);
    };
    return (horizontal && isAtEnd(0)) || (vertical && isAtEnd(1));
}

void ScrollRectNested::OnDrag(PointerEvent& event)
{
    bool isForParent = parentScroll && IsAtEnd(event.delta);
    // A beginning takes the event's position as the finger's place, so the list that takes over
    // starts without a jump.
    if (std::exchange(_isParentDragged, isForParent) != isForParent) {
        if (isForParent) {
            ScrollView::OnEndDrag(event);
            parentScroll->OnBeginDrag(event);
        } else {
            parentScroll->OnEndDrag(event);
            parentScroll->StopMovement(); // else it would roll on
            ScrollView::OnBeginDrag(event);
        }
    }
    if (isForParent)
        parentScroll->OnDrag(event);
    else
        ScrollView::OnDrag(event);
}

void ScrollRectNested::OnEndDrag(PointerEvent& event)
{
    _isParentDragged = false;
    if (parentScroll)
        parentScroll->OnEndDrag(event);
    ScrollView::OnEndDrag(event);
}

void ScrollRectNested::OnDisable()
{
    // A parent that kept the finger would neither roll nor accept a new one. If this list hasn't
    // handed on a drag, the parent is left alone.
    if (std::exchange(_isParentDragged, false) && parentScroll)
        parentScroll->LetGo();
    ScrollView::OnDisable();
}

}
