/*
 * Sets the height of a list's parent from the number of its rows.
 */
#include "ui/widgets/CardOfRows.h"

#include "engine/assets/Theme.h"

namespace Game {

void FitCardToRows(const ScrollView& list, const Component& row, int32_t count, float highest)
{
    constexpr float lowest = 600;
    Ref<LayoutRect> card = RectOf(*list.Object()->Parent());
    // What the card needs besides the list, such as its title and margins.
    float around = card->Height() - RectOf(list)->Height();
    // There is one gap fewer than rows: three rows have two gaps.
    float rows = float(count) * (RectOf(row)->Height() + Theme::gap) - Theme::gap + Theme::row.shadow;
    // The limit must not be below 600, or the clamp is undefined.
    card->SetSizeDelta(Axis::Y, std::clamp(around + rows, lowest, highest));
}

}
