#pragma once

#include "engine/ui/LayoutGroup.h"

namespace Game {

// Rows or columns of children of any size. No feature uses it; use a `Column` of rows. Each line is set as if
// it were alone; across, it is as thick as its thickest child.
class FlexibleGridLayoutGroup : public LayoutGroup {
public:
    // X makes rows, Y columns.
    void SetStartAxis(Axis axis) { Set(_startAxis, axis); }
    void SetConstraintCount(int32_t count) { Set(_constraintCount, count); } // in a line; 0: all in one
    void SetSpacing(const Vec2& spacing) { Set(_spacing, spacing); }

    struct Options {
        bool expands = true;      // takes a share of what is left over
        bool controlsSize = true; // else only the place is set
        bool usesScale = false;

        bool operator==(const Options&) const = default;
    };
    void SetOptions(Axis axis, const Options& options) { Set(_options[static_cast<int>(axis)], options); }

    void ApplyLayout(Axis axis) override;

protected:
    LayoutSize Reckon(Axis axis) const override;

private:
    using Line = std::span<const Ref<LayoutRect>>;

    std::vector<Line> Lines() const;
    const Options& OptionsFor(Axis axis) const { return _options[static_cast<int>(axis)]; }
    float Gap(Axis axis) const { return _spacing[static_cast<int>(axis)]; }
    float ScaleOf(const LayoutRect& child, Axis axis) const;
    LayoutSize SizeOf(const LayoutRect& child, Axis axis) const;
    LayoutSize SizeOf(const Line& line, Axis axis) const;
    void Put(LayoutRect& child, Axis axis, float place, float size);

    Axis _startAxis = Axis::X;
    int32_t _constraintCount = 0;
    Vec2 _spacing{};
    Options _options[2];
};

}
