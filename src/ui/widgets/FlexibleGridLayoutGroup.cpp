/*
 * Arranges children in lines in which each child may have its own size. First the wishes of
 * children are joined into lines and those of lines into the whole; then the room that is really
 * there is shared out by the same wishes, one axis at a time. Along the start axis each line
 * shares the room by itself, while across it all lines share it together.
 */
#include "ui/widgets/FlexibleGridLayoutGroup.h"

#include "base/Numbers.h"
#include "engine/scene/SceneObject.h"

namespace Game {

// --- What the children want

std::vector<FlexibleGridLayoutGroup::Line> FlexibleGridLayoutGroup::Lines() const
{
    std::vector<Line> lines;
    Line rest = Children();
    // Without a positive count all children form one line. Seven children with a count of three
    // give lines of three, three and one.
    size_t length = _constraintCount > 0 ? _constraintCount : rest.size();
    for (; !rest.empty(); rest = rest.subspan(lines.back().size()))
        lines.push_back(rest.first(std::min(length, rest.size())));
    return lines;
}

float FlexibleGridLayoutGroup::ScaleOf(const LayoutRect& child, Axis axis) const
{
    return OptionsFor(axis).usesScale ? child.LocalScale()[static_cast<int>(axis)] : 1;
}

LayoutSize FlexibleGridLayoutGroup::SizeOf(const LayoutRect& child, Axis axis) const
{
    float own = child.SizeDelta()[static_cast<int>(axis)];
    LayoutSize size =
        OptionsFor(axis).controlsSize ? WishedSizeOf(*child.Object(), axis) : LayoutSize{own, own};
    // Gives a child that has no flexible size of its own a part of the surplus.
    if (OptionsFor(axis).expands)
        size.flexible = std::max(size.flexible, 1.f);
    return size;
}

// Adds the size of the next part, which lies behind the others or beside them.
static void Join(LayoutSize& all, const LayoutSize& next, bool follows, float gap, float scale = 1)
{
    // Parts that follow each other add up, and parts side by side count by the largest: 100 and 50
    // with a gap of 10 make 160 or 100. Flexible sizes are weights, not lengths, so they take no
    // gap.
    for (auto part : {&LayoutSize::minimum, &LayoutSize::preferred, &LayoutSize::flexible}) {
        float more = next.*part * scale, between = part == &LayoutSize::flexible ? 0 : gap;
        all.*part = follows ? all.*part + between + more : std::max(all.*part, more);
    }
}

LayoutSize FlexibleGridLayoutGroup::SizeOf(const Line& line, Axis axis) const
{
    LayoutSize all;
    // The first child has nothing before it, hence no gap.
    for (const Ref<LayoutRect>& child : line)
        Join(all, SizeOf(*child, axis), axis == _startAxis, child == line.front() ? 0 : Gap(axis),
            ScaleOf(*child, axis));
    return all;
}

// The reverse of a line: across the start axis the lines follow each other, and along it the
// longest one counts.
LayoutSize FlexibleGridLayoutGroup::Reckon(Axis axis) const
{
    LayoutSize all;
    bool isFirst = true;
    for (const Line& line : Lines())
        Join(all, SizeOf(line, axis), axis != _startAxis, std::exchange(isFirst, false) ? 0 : Gap(axis));
    float padding = PaddingAlong(axis);
    // Preferred must not be less than minimum, as sharing goes from one to the other. Padding
    // can't stretch and so adds no weight.
    return {all.minimum + padding, std::max(all.minimum, all.preferred) + padding, all.flexible};
}

// --- What they get

namespace {

// How room is shared among those who want it.
struct Share {
    // With a minimum of 100, a preferred size of 200 and a room of 150, each gets half of the way
    // between its own two. With a room of 260 and a weight of 2, each unit of weight gets 30 more.
    // A room below the minimum still gives the minimum, so children may reach beyond it.
    Share(float room, const LayoutSize& wish)
        : ofWish(wish.preferred > wish.minimum
                     ? Clamp01((room - wish.minimum) / (wish.preferred - wish.minimum))
                     : 0),
          ofSurplus(wish.flexible > 0 ? std::max(room - wish.preferred, 0.f) / wish.flexible : 0),
          taken(ofSurplus > 0 ? room : std::min(room, wish.preferred))
    {}

    float SizeFor(const LayoutSize& wish) const
    {
        return Mix(wish.minimum, wish.preferred, ofWish) + ofSurplus * wish.flexible;
    }

    float ofWish, ofSurplus, taken;
};

}

void FlexibleGridLayoutGroup::ApplyLayout(Axis axis)
{
    float room = SizeAlong(axis) - PaddingAlong(axis);
    if (axis == _startAxis) {
        for (const Line& line : Lines()) {
            // Reckoned for each line, so a short line may stretch while a long one shrinks.
            Share share(room, SizeOf(line, axis));
            float place = StartOffset(axis, share.taken);
            for (const Ref<LayoutRect>& child : line) {
                float size = share.SizeFor(SizeOf(*child, axis));
                Put(*child, axis, place, size);
                // The next child starts after the size as it is seen, which includes the scale if
                // that counts.
                place += size * ScaleOf(*child, axis) + Gap(axis);
            }
        }
        return;
    }

    LayoutSize wish = WishedSize(axis);
    // The room is already without padding, so the wish must be too.
    wish.minimum -= PaddingAlong(axis);
    wish.preferred -= PaddingAlong(axis);
    Share share(room, wish);
    float place = StartOffset(axis, share.taken);
    for (const Line& line : Lines()) {
        auto sizeOf = [&](const Ref<LayoutRect>& child) { return share.SizeFor(SizeOf(*child, axis)); };
        // A line is as thick as its thickest child. In a line of 100 a child of 60 has 40 to
        // spare, and centred it starts 20 further on.
        float thickness = 0;
        for (const Ref<LayoutRect>& child : line)
            thickness = std::max(thickness, sizeOf(child) * ScaleOf(*child, axis));
        for (const Ref<LayoutRect>& child : line) {
            float surplus = thickness - sizeOf(child) * ScaleOf(*child, axis);
            Put(*child, axis, place + surplus * AlignmentAlong(axis), sizeOf(child));
        }
        place += thickness + Gap(axis);
    }
}

void FlexibleGridLayoutGroup::Put(LayoutRect& child, Axis axis, float place, float size)
{
    if (OptionsFor(axis).controlsSize)
        return SetChild(child, axis, place, size, ScaleOf(child, axis));
    // A child that isn't controlled keeps its size and is aligned within what it was granted: 60
    // within 100, centred, moves by 20.
    float surplus = size - child.SizeDelta()[static_cast<int>(axis)];
    SetChild(child, axis, place + surplus * AlignmentAlong(axis), {}, ScaleOf(child, axis));
}

}
