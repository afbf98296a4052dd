#pragma once

#include "engine/ui/Layout.h"

namespace Engine {

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;

    bool operator==(const Padding&) const = default;
};

enum class Alignment : uint8_t {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
};

// Sets the places of its children, and their sizes if it wants. Derive, reckon the own size from the
// children's in `Reckon`, and place them with `SetChild` in `ApplyLayout`. Positions count from the upper
// left corner.
//
// Whoever overrides a hook or a step calls the inherited one first.
class LayoutGroup : public Component, public LayoutSource, public LayoutController {
public:
    using Needs = LayoutRect;

    void SetPadding(const Padding& padding) { Set(_padding, padding); }
    Alignment ChildAlignment() const { return _alignment; }
    void SetChildAlignment(Alignment alignment) { Set(_alignment, alignment); }

    // The children that take part, as they were at the last layout.
    const std::vector<Ref<LayoutRect>>& Children() const { return _children; }

    void OnEnable() override;
    void OnDisable() override;

    void Measure(Axis axis) override;
    LayoutSize WishedSize(Axis axis) const override { return _wishes[static_cast<int>(axis)]; }
    const std::vector<Property>& Properties() const override;

protected:
    virtual LayoutSize Reckon(Axis axis) const = 0;

    // The size stays as it is if none is given. A scale makes the child take more or less room.
    void SetChild(
        LayoutRect& child, Axis axis, float position, std::optional<float> size = {}, float scale = 1);

    float PaddingAlong(Axis axis) const;   // on both sides
    float AlignmentAlong(Axis axis) const; // 0, 0.5 or 1, from the left or the top
    // The place where something of this size begins, padding left aside.
    float StartOffset(Axis axis, float size) const;
    float SizeAlong(Axis axis) const; // its own

    // For the setters of all that the layout depends on.
    template <class Value> void Set(Value& value, const Value& wanted)
    {
        if (value == wanted)
            return;
        value = wanted;
        MarkChanged();
    }
    void MarkChanged();

private:
    friend class LayoutLoop;
    void NoticeChildren();

    Padding _padding;
    Alignment _alignment = Alignment::UpperLeft;
    std::vector<Ref<LayoutRect>> _children;
    LayoutSize _wishes[2];
    uint64_t _childrenSeen = 0; // a checksum of the children that were last noticed
};

// Places its children one after the other. By default they keep their sizes.
class LineGroup : public LayoutGroup {
public:
    float Spacing() const { return _spacing; }
    void SetSpacing(float spacing) { Set(_spacing, spacing); }

    // Gives the children the sizes that they want, or a share of what there is.
    void SetControlsSize(Axis axis, bool controls)
    {
        Set(_axes[static_cast<int>(axis)].controlsSize, controls);
    }
    // Says whether the scale of the children counts, too.
    void SetUsesScale(Axis axis, bool uses) { Set(_axes[static_cast<int>(axis)].usesScale, uses); }
    void SetReversed(bool reversed) { Set(_isReversed, reversed); }

    void ApplyLayout(Axis axis) override;
    const std::vector<Property>& Properties() const override;

protected:
    explicit LineGroup(Axis axis) : _axis(axis) {}
    LayoutSize Reckon(Axis axis) const override;

private:
    struct AxisOptions {
        bool controlsSize = false, usesScale = false;
    };
    struct ChildSize : LayoutSize {
        float scale = 1;
    };
    ChildSize SizeOf(const LayoutRect& child, Axis axis) const;
    void PlaceAlong();
    void PlaceAcross(Axis axis);

    Axis _axis;
    float _spacing = 0;
    AxisOptions _axes[2];
    bool _isReversed = false;
};

class Row : public LineGroup {
public:
    Row() : LineGroup(Axis::X) {}
};

class Column : public LineGroup {
public:
    Column() : LineGroup(Axis::Y) {}
};

// Cells of one size.
class Grid : public LayoutGroup {
public:
    enum class Corner : uint8_t { UpperLeft, UpperRight, LowerLeft, LowerRight };
    enum class Constraint : uint8_t { Flexible, FixedColumnCount, FixedRowCount };

    Vec2 CellSize() const { return _cellSize; }
    void SetCellSize(const Vec2& size) { Set(_cellSize, size); }
    Vec2 Spacing() const { return _spacing; }
    void SetSpacing(const Vec2& spacing) { Set(_spacing, spacing); }
    void SetStartCorner(Corner corner) { Set(_startCorner, corner); }
    // X fills row after row, Y column after column.
    Axis StartAxis() const { return _startAxis; }
    void SetStartAxis(Axis axis) { Set(_startAxis, axis); }
    // How many columns or rows there are, or as many as there is room for.
    void SetConstraint(Constraint constraint, int32_t count = 1);

    void ApplyLayout(Axis axis) override;
    const std::vector<Property>& Properties() const override;

protected:
    LayoutSize Reckon(Axis axis) const override;

private:
    int32_t CountThatFits(Axis axis) const;

    Vec2 _cellSize{100, 100}, _spacing{0, 0};
    Corner _startCorner = Corner::UpperLeft;
    Axis _startAxis = Axis::X;
    Constraint _constraint = Constraint::Flexible;
    int32_t _constraintCount = 1;
};

}
