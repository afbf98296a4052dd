/*
 * Spreads steps evenly over a row and reckons how far a bar across them is filled.
 */
#include "engine/ui/Steps.h"

namespace Engine {

void StepRow::ApplyLayout(Axis axis)
{
    auto count = static_cast<float>(Children().size());
    float step = 0;
    for (const Ref<LayoutRect>& child : Children()) {
        // Two children in a width of 300 have their middles at 150 and 300.
        float middle = axis == Axis::X ? SizeAlong(axis) * ++step / count : SizeAlong(axis) / 2;
        SetChild(*child, axis, middle - child->SizeDelta()[static_cast<int>(axis)] / 2);
    }
}

float PartOfSteps(int64_t points, std::span<const int64_t> goals)
{
    int64_t last = 0;
    for (size_t step = 0; step < goals.size(); last = goals[step++]) {
        if (points < goals[step]) {
            // With goals 40, 100, 160, 70 points are half of the second step: (1 + 0.5) / 3 = 0.5.
            float part = static_cast<float>(points - last) / static_cast<float>(goals[step] - last);
            return (static_cast<float>(step) + part) / static_cast<float>(goals.size());
        }
    }
    return 1;
}

}
