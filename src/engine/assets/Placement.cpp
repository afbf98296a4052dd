/*
 * Builds places as plain values and finally writes them to a LayoutRect. The functions that change
 * a place answer a changed copy, so calls can be chained and the original stays as it was.
 */
#include "engine/assets/Placement.h"

namespace Engine {

Place Place::Sized(float width, float height) const
{
    Place place = *this;
    place.size = {width, height};
    place.hasSize = true;
    return place;
}

Place Place::Moved(float x, float y) const
{
    Place place = *this;
    place.position += Vec2(x, y);
    return place;
}

Place Place::Turned(float degrees) const
{
    Place place = *this;
    place.turn += degrees;
    return place;
}

Place Place::Scaled(float x, float y) const
{
    Place place = *this;
    place.scale *= Vec2(x, y);
    return place;
}

void Place::ApplyTo(LayoutRect& rect) const
{
    rect.SetAnchors(anchorMin, anchorMax);
    rect.SetPivot(pivot);
    if (hasSize)
        rect.SetSizeDelta(size);
    rect.SetAnchoredPosition(position);
    rect.SetLocalEulerAngles({0, 0, turn});
    rect.SetLocalScale({scale, 1});
    // A rect turns and scales about its pivot, so the pivot goes to the middle, and the position
    // moves along to keep the rect where it was. With pivot {0.5, 1}, height 100 and y -20, the
    // new y is -70.
    if (hasSize && (turn != 0 || scale != Vec2(1))) {
        rect.SetAnchoredPosition(position + (0.5f - pivot) * rect.Size());
        rect.SetPivot({0.5f, 0.5f});
    }
}

// Anchor and pivot lie on the same point, for instance the parent's upper edge and one's own.
static Place Hung(Vec2 point, float x, float y)
{
    return {.anchorMin = point, .anchorMax = point, .pivot = point, .position = {x, y}};
}

Place Placement::Size(float width, float height)
{
    return Place().Sized(width, height);
}
Place Placement::Centre(float x, float y)
{
    return Place().Moved(x, y);
}
Place Placement::Top(float distance)
{
    return Hung({0.5f, 1}, 0, -distance);
}
Place Placement::Bottom(float distance)
{
    return Hung({0.5f, 0}, 0, distance);
}
Place Placement::Left(float distance)
{
    return Hung({0, 0.5f}, distance, 0);
}
Place Placement::Right(float distance)
{
    return Hung({1, 0.5f}, -distance, 0);
}

Place Placement::On(Edge edge)
{
    Place place;
    // The other axis keeps its 0.5, the middle of the edge.
    int axis = edge == Edge::Left || edge == Edge::Right ? 0 : 1;
    place.anchorMin[axis] = place.anchorMax[axis] = edge == Edge::Right || edge == Edge::Top ? 1 : 0;
    return place;
}

Place Placement::Corner(Edge horizontal, Edge vertical, float x, float y)
{
    bool isRight = horizontal == Edge::Right, isTop = vertical == Edge::Top;
    // The signs make positive distances lead inwards from any corner.
    return Hung({isRight, isTop}, isRight ? -x : x, isTop ? -y : y);
}

Place Placement::Stretch(float left, float top, float right, float bottom)
{
    // The size counts from that of the parent, hence the minus. With left 10 and right 30 it is 40
    // narrower, and its middle lies 10 further left.
    return Place{
        .anchorMin = {0, 0}, .anchorMax = {1, 1}, .position = {(left - right) / 2, (bottom - top) / 2}}
        .Sized(-left - right, -top - bottom);
}

Place Placement::Fill()
{
    return Stretch(0, 0, 0, 0);
}

}
