#pragma once

#include "base/Rect.h"
#include "engine/scene/Transform.h"

namespace Engine {

class Canvas;

// The place of a flat thing: a rectangle that hangs on its parent's. The anchors are two points of the
// parent, in parts of its size; where they differ, the rectangle grows with it. The pivot is the point of the
// rectangle itself that is its origin, and about which it turns. Sizes are right at once, also just after a
// copy was made.
class LayoutRect : public Transform {
public:
    void OnCreate() override;
    void OnEnable() override;

    Vec2 AnchorMin() const { return _anchorMin; }
    void SetAnchorMin(const Vec2& anchor);
    Vec2 AnchorMax() const { return _anchorMax; }
    void SetAnchorMax(const Vec2& anchor);
    void SetAnchors(const Vec2& min, const Vec2& max);

    Vec2 Pivot() const { return _pivot; }
    void SetPivot(const Vec2& pivot);

    // The way from the anchors to the pivot.
    Vec2 AnchoredPosition() const { return _localPosition; }
    void SetAnchoredPosition(const Vec2& position);
    void SetAnchoredPosition(Axis axis, float value);
    Vec3 AnchoredPosition3D() const { return _localPosition; }
    void SetAnchoredPosition3D(const Vec3& position);

    // How much larger the rectangle is than the space between the anchors.
    Vec2 SizeDelta() const { return _sizeDelta; }
    void SetSizeDelta(const Vec2& size);
    void SetSizeDelta(Axis axis, float value);

    // The way from the lower anchor to the lower left corner, and from the upper one to the upper right.
    Vec2 OffsetMin() const;
    void SetOffsetMin(const Vec2& offset);
    Vec2 OffsetMax() const;
    void SetOffsetMax(const Vec2& offset);

    // Sets the size and keeps the anchors.
    void SetSize(Axis axis, float size);
    void SetSize(const Vec2& size);
    // Hangs it on an edge of the parent.
    void SetInset(Edge edge, float distance, float size);

    // The rectangle around its own origin.
    Rect GetRect() const override;
    Vec2 Size() const { return GetRect().Size(); }
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }

    // Lower left, upper left, upper right, lower right.
    using Corners = std::array<Vec3, 4>;
    Corners LocalCorners() const;
    Corners WorldCorners() const;

    // Screen points are pixels from the lower left. Left and lower edges belong to the rectangle.
    bool ContainsScreenPoint(const Vec2& screenPoint) const;
    Vec2 ScreenToLocal(const Vec2& screenPoint) const;

    // The topmost canvas that it lies in.
    Ref<Canvas> RootCanvas() const;

    void SetLocalPosition(const Vec3& position) override;
    using Transform::SetLocalPosition;

    const std::vector<Property>& Properties() const override;

protected:
    Vec3 Place() const override;
    void OnChanged() override;

private:
    friend class LayoutLoop;

    template <class Value> void Set(Value& value, const Value& wanted);
    Rect ParentRect() const;
    Vec3 AnchorPoint() const;
    std::optional<Vec2> FindLocal(const Vec2& screenPoint) const;

    Vec2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
    Vec2 _sizeDelta{100, 100};
    mutable Vec2 _size{};
    Vec2 _toldSize{}; // by the last OnSizeChanged
    bool _isListed = false;
};

// The rectangle of the component's object. Missing for what isn't flat.
Ref<LayoutRect> RectOf(const Component& component);
Ref<LayoutRect> RectOf(const SceneObject& object);

}
