/*
 * Shows on a button how much news there is and whether a prize waits. The golden state has no
 * field of its own: IsGolden reads it from the rays, so SetGolden must switch them with each
 * change.
 */
#include "game/lobby/LobbyButton.h"

#include "engine/assets/Build.h"
#include "framework/views/UILayers.h"

namespace Game {

void LobbyButtonView::ShowNews(int32_t count)
{
    news->Show(count);
    if (countsStock && count > 0)
        news->Object()->Get<Image>()->SetColor(Colors::white);
    news->number->SetColor(countsStock ? Theme::ink : Colors::white);
}

void LobbyButtonView::SetGolden(bool isGolden)
{
    // A repeated call would otherwise start the pulse over.
    if (IsGolden() == isGolden)
        return;
    constexpr float seconds = 0.3f;
    Tween::Tint(button->targetGraphic, isGolden ? Theme::amber : Theme::cream, seconds);
    SetActive(rays, isGolden);
    // Stops the pulse, which would work against the scaling back to 1.
    Tween::KillAll(button);
    if (isGolden)
        Tween::Scale(button, 1.06f, 0.7f).With(Ease::InOutSine).BackAndForth();
    else
        Tween::Scale(button, 1, seconds);
}

void LobbyButtonView::BuildRays(Build& b, float size)
{
    // One layer below the HUD.
    constexpr int32_t behindAll = int32_t(UILayer::HUD) - 1;
    b.Box("rays", Placement::Size(size, size))
        .With<Rays>([](Rays& rays) {
            rays.SetColor(Theme::amber.WithAlpha(0.6f));
            rays.receivesTouches = false;
        })
        .Order(behindAll)
        .Hidden();
}

}
