/*
 * Places a rectangle by anchors, which are fractions of the parent's size, and by a position and
 * size delta counted from them. The setters change only these values; Place derives the real size
 * and the local position from them and from the parent. Changes are noted in LayoutLoop, which
 * compares sizes later. Screen points are taken back into the rectangle's own coordinates, whose
 * origin is the pivot.
 */
#include "engine/ui/LayoutRect.h"

#include "engine/scene/Property.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutLoop.h"

#include <glm/common.hpp>
#include <glm/matrix.hpp>

namespace Engine {

void LayoutRect::OnCreate()
{
    // Takes over the parent's layer only while its own is still 0, so one chosen before stays.
    if (Object()->Layer() == 0 && Object()->Parent())
        Object()->SetLayer(Object()->Parent()->Layer());
}

void LayoutRect::OnEnable()
{
    // If it stayed true, NoteChange would take the rectangle for listed and pass over it.
    _isListed = false; // a copy has this from its source
    OnChanged();
}

void LayoutRect::OnChanged()
{
    LayoutLoop::Get().NoteChange(*this);
}

template <class Value> void LayoutRect::Set(Value& value, const Value& wanted)
{
    // A layout that writes the same values again changes nothing here, which lets the passes in
    // LayoutLoop come to an end.
    if (value == wanted)
        return;
    value = wanted;
    MarkChanged();
}

void LayoutRect::SetAnchorMin(const Vec2& anchor)
{
    Set(_anchorMin, anchor);
}
void LayoutRect::SetAnchorMax(const Vec2& anchor)
{
    Set(_anchorMax, anchor);
}
void LayoutRect::SetAnchors(const Vec2& min, const Vec2& max)
{
    SetAnchorMin(min);
    SetAnchorMax(max);
}
void LayoutRect::SetPivot(const Vec2& pivot)
{
    Set(_pivot, pivot);
}

void LayoutRect::SetAnchoredPosition(const Vec2& position)
{
    SetAnchoredPosition3D({position, _localPosition.z});
}
void LayoutRect::SetAnchoredPosition(Axis axis, float value)
{
    // The local position holds the anchored one, counted from the anchor point. Place adds that
    // point.
    Vec3 position = _localPosition;
    position[static_cast<int>(axis)] = value;
    SetAnchoredPosition3D(position);
}
void LayoutRect::SetAnchoredPosition3D(const Vec3& position)
{
    Set(_localPosition, position);
}

void LayoutRect::SetSizeDelta(const Vec2& size)
{
    Set(_sizeDelta, size);
}
void LayoutRect::SetSizeDelta(Axis axis, float value)
{
    Set(_sizeDelta[static_cast<int>(axis)], value);
}

Vec2 LayoutRect::OffsetMin() const
{
    return AnchoredPosition() - _sizeDelta * _pivot;
}
void LayoutRect::SetOffsetMin(const Vec2& offset)
{
    // Moves the lower left corner and leaves the upper right one where it is. With a size delta of
    // 100, a pivot of 0.5 and position 0, the offsets are -50 and 50; setting the lower one to -30
    // gives a size delta of 80 and position 10, so they are -30 and 50.
    Vec2 way = offset - OffsetMin();
    SetSizeDelta(_sizeDelta - way);
    SetAnchoredPosition(AnchoredPosition() + way * (1.f - _pivot));
}
Vec2 LayoutRect::OffsetMax() const
{
    return AnchoredPosition() + _sizeDelta * (1.f - _pivot);
}
void LayoutRect::SetOffsetMax(const Vec2& offset)
{
    Vec2 way = offset - OffsetMax();
    SetSizeDelta(_sizeDelta + way);
    SetAnchoredPosition(AnchoredPosition() + way * _pivot);
}

void LayoutRect::SetSize(Axis axis, float size)
{
    int i = static_cast<int>(axis);
    // Takes off what the anchors already give. In a parent 400 wide with anchors 0 and 1, a size
    // of 300 needs a delta of -100. It holds for the parent's present size; if that changes, this
    // one stretches with it.
    SetSizeDelta(axis, size - ParentRect().Size()[i] * (_anchorMax[i] - _anchorMin[i]));
}
void LayoutRect::SetSize(const Vec2& size)
{
    SetSizeDelta(size - ParentRect().Size() * (_anchorMax - _anchorMin));
}

void LayoutRect::SetInset(Edge edge, float distance, float size)
{
    bool isUpper = edge == Edge::Right || edge == Edge::Top;
    Axis axis = edge == Edge::Left || edge == Edge::Right ? Axis::X : Axis::Y;
    int i = static_cast<int>(axis);
    // Both anchors go to the chosen edge, so the size no longer depends on the parent's along this
    // axis. From the right edge, a distance of 10, a size of 100 and a pivot of 0.5 give position
    // -60; from the left edge it is 60.
    Set(_anchorMin[i], isUpper ? 1.f : 0.f);
    Set(_anchorMax[i], _anchorMin[i]);
    SetSizeDelta(axis, size);
    SetAnchoredPosition(axis, isUpper ? -distance - size * (1 - _pivot[i]) : distance + size * _pivot[i]);
}

Rect LayoutRect::GetRect() const
{
    // The size is a result of Place and may be outdated until this call.
    BringUpToDate();
    return Rect::Between(-_pivot * _size, (1.f - _pivot) * _size);
}

LayoutRect::Corners LayoutRect::LocalCorners() const
{
    Vec2 min = GetRect().Min(), max = GetRect().Max();
    // Clockwise from the lower left corner.
    return {Vec3(min, 0), {min.x, max.y, 0}, {max, 0}, {max.x, min.y, 0}};
}
LayoutRect::Corners LayoutRect::WorldCorners() const
{
    Corners corners = LocalCorners();
    for (Vec3& corner : corners)
        corner = ToWorld(corner);
    return corners;
}

// None when nothing of it can be seen, as in the frame in which a window begins to grow. The screen shows a
// turned rectangle from the front, so its depth doesn't count.
std::optional<Vec2> LayoutRect::FindLocal(const Vec2& screenPoint) const
{
    constexpr float smallest = 1e-20f;
    const Mat4& world = ToWorldMatrix();
    glm::mat2 axes(world);
    // Written with a negation so that a determinant that isn't a number is turned away, too. A
    // scale of 0 along X or Y ends here, as such axes have no inverse.
    if (!(std::abs(glm::determinant(axes)) > smallest))
        return {};
    return glm::inverse(axes) * (Vec2(ScreenToUi(screenPoint)) - Vec2(world[3]));
}

bool LayoutRect::ContainsScreenPoint(const Vec2& screenPoint) const
{
    std::optional<Vec2> local = FindLocal(screenPoint);
    return local && GetRect().Contains(*local);
}
Vec2 LayoutRect::ScreenToLocal(const Vec2& screenPoint) const
{
    // Where no local point exists this gives the pivot, so callers who must know the difference
    // ask ContainsScreenPoint.
    return FindLocal(screenPoint).value_or(Vec2());
}

Ref<Canvas> LayoutRect::RootCanvas() const
{
    Ref<Canvas> root;
    // Goes on to the top of the tree, so that of nested canvases the outermost one is returned.
    // The object's own counts as well, and the result is empty if there is none.
    for (Ref<SceneObject> object = Object(); object; object = object->Parent()) {
        if (Ref<Canvas> canvas = object->Get<Canvas>())
            root = canvas;
    }
    return root;
}

void LayoutRect::SetLocalPosition(const Vec3& position)
{
    // The anchor point depends on anchors, pivot and parent, so these have to be set before the
    // position.
    SetAnchoredPosition3D(position - AnchorPoint());
}

Vec3 LayoutRect::Place() const
{
    // In a parent 400 wide, anchors at 0.25 and 0.75 and a delta of 20 make a width of 220.
    _size = ParentRect().Size() * (_anchorMax - _anchorMin) + _sizeDelta;
    return AnchorPoint() + _localPosition;
}

Rect LayoutRect::ParentRect() const
{
    if (Transform* above = Above())
        return above->GetRect();
    Vec2 size = Canvas::SizeOnScreen(); // it will lie on a canvas
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

// The point from which the anchored position counts.
Vec3 LayoutRect::AnchorPoint() const
{
    Rect parent = ParentRect();
    // The pivot chooses a point between the anchors: with anchors 0 and 1 and a pivot of 0.25, it
    // lies 100 from the left edge of a parent 400 wide.
    return {parent.Min() + parent.Size() * glm::mix(_anchorMin, _anchorMax, _pivot), 0};
}

Ref<LayoutRect> RectOf(const SceneObject& object)
{
    // Empty if the object has another kind of transform, so callers have to check.
    return dynamic_cast<LayoutRect*>(object.GetTransform().Get());
}
Ref<LayoutRect> RectOf(const Component& component)
{
    return RectOf(*component.Object());
}

const std::vector<Property>& LayoutRect::Properties() const
{
    // SetSizeDelta is overloaded, and the cast picks the version that takes both axes.
    static const auto properties = JoinProperties(Transform::Properties(),
        {
            {"anchorMin", &LayoutRect::AnchorMin, &LayoutRect::SetAnchorMin},
            {"anchorMax", &LayoutRect::AnchorMax, &LayoutRect::SetAnchorMax},
            {"pivot", &LayoutRect::Pivot, &LayoutRect::SetPivot},
            {"anchoredPosition", &LayoutRect::AnchoredPosition3D, &LayoutRect::SetAnchoredPosition3D},
            {"sizeDelta", &LayoutRect::SizeDelta,
                static_cast<void (LayoutRect::*)(const Vec2&)>(&LayoutRect::SetSizeDelta)},
        });
    return properties;
}

}
