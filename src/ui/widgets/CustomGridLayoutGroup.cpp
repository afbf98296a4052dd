/*
 * Lets the plain grid place all children, then moves those of the last line together along the
 * start axis. That line is found by its place on the other axis, which its children share with the
 * very last child.
 */
#include "ui/widgets/CustomGridLayoutGroup.h"

#include "base/Numbers.h"

namespace Game {

void CustomGridLayoutGroup::ApplyLayout(Axis axis)
{
    Grid::ApplyLayout(axis);
    if (axis == Axis::X || Children().empty()) // Y comes last and sets all places
        return;

    Axis along = StartAxis();
    int i = static_cast<int>(along);
    auto placeOf = [i](const Ref<LayoutRect>& child) { return child->AnchoredPosition()[i]; };
    auto isLast = [&](const Ref<LayoutRect>& child) {
        return child->AnchoredPosition()[1 - i] == Children().back()->AnchoredPosition()[1 - i];
    };
    std::vector<Ref<LayoutRect>> last;
    std::ranges::copy_if(Children(), std::back_inserter(last), isLast);

    auto endsOf = [&](const std::vector<Ref<LayoutRect>>& children) {
        auto [min, max] = std::ranges::minmax_element(children, {}, placeOf);
        return std::pair(placeOf(*min), placeOf(*max));
    };
    auto [allMin, allMax] = endsOf(Children());
    auto [min, max] = endsOf(last);
    // Places on Y grow upwards, so the start of the line is its largest place and the alignment is
    // turned round.
    float alignment = along == Axis::X ? AlignmentAlong(along) : 1 - AlignmentAlong(along);
    // With places from -100 to 100 and a last line at -100 and 0, the ends differ by 0 and 100.
    // Centred, the line moves by 50, to -50 and 50. A full line doesn't move.
    float way = Mix(allMin - min, allMax - max, alignment);
    for (const Ref<LayoutRect>& child : last)
        child->SetAnchoredPosition(along, placeOf(child) + way);
}

}
