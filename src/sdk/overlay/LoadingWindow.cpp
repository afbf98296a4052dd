/*
 * Builds three dots in a row, alone or on a pale veil, and keeps them fading while they are
 * enabled.
 */
#include "sdk/overlay/LoadingWindow.h"

#include "engine/motion/Tween.h"

namespace ZandorraSDK {

using namespace Placement;

void LoaderView::OnEnable()
{
    for (int32_t i = 0; i < dots.Count(); ++i) {
        // A fade that was killed halfway leaves its alpha behind, so each dot starts again from 1.
        dots[i]->SetAlpha(1);
        // The delays are 0, 0.15 and 0.3 seconds, which makes a wave.
        Tween::Fade(dots[i], 0.2f, 0.4f).BackAndForth().After(0.15f * i);
    }
}

void LoaderView::OnDisable()
{
    for (const Ref<Graphic>& dot : dots)
        Tween::KillAll(dot);
}

Part<LayoutRect> BuildLoader(Build& b, const Place& place, const Color& color)
{
    return b.Box("loader", place.Sized(150, 30), [&] {
        for (int i = 0; i < 3; ++i)
            b.Panel("dots", Left(60.f * i).Sized(30, 30), {.color = color, .corners = 15});
    });
}

void BuildLoadingWindow(Build& b)
{
    b.Panel("veil", Fill(), {.color = Theme::cream.WithAlpha(0.8f)},
        [&] { BuildLoader(b, Centre(), Theme::azure); });
}

}
