/*
 * Lays out the header with its back arrow, and dims the arrow to 0.3 while it can't be used.
 */
#include "sdk/overlay/HeaderBar.h"

namespace ZandorraSDK {

using namespace Placement;

void HeaderBar::EnableBack(bool isEnabled)
{
    back->SetInteractable(isEnabled);
    back->Object()->GetOrAdd<CanvasGroup>()->SetAlpha(isEnabled ? 1 : 0.3f);
}

void BuildHeaderBar(Build& b, const Build::Children& children)
{
    constexpr float hidden = 2000; // under notches, and to the edges of a wide window
    b.Panel("bar", Stretch(-hidden, -hidden, -hidden, 0), {.color = Theme::azure, .shadow = 8}, [&] {
        // Takes the 2000 back on three sides, so the children and the arrow lie within the real
        // edges while the colour reaches beyond.
        b.Box("room", Stretch(hidden, hidden, hidden, 0), [&] {
            children();
            b.Button("back", Left(Theme::margin).Sized(110, 110), {.color = Theme::azure},
                [&] { b.Caption("arrow", Centre(0, 10).Sized(110, 150), 110, "‹"); });
        });
    });
}

}
