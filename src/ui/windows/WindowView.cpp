/*
 * Moves a window in and out: it fades in while its card grows, and on leaving it fades and shrinks
 * before its object is destroyed.
 */
#include "ui/windows/WindowView.h"

#include "engine/assets/Theme.h"
#include "engine/motion/Tween.h"

namespace Game {

static constexpr float fadeSeconds = 0.15f;

void WindowView::OnStart()
{
    Object()->Get<CanvasGroup>()->SetAlpha(0);
    Tween::Fade(Object(), 1, fadeSeconds);
    if (!card)
        return;
    card->SetLocalScale(Vec3(0.7f));
    Tween::Scale(card, 1, 0.3f).With(Ease::OutBack);
}

void WindowView::ShowVeil(bool isShown)
{
    // A fade still running would go on pulling the alpha towards its old goal.
    Tween::KillAll(veil);
    Tween::Fade(veil, isShown ? Theme::veil.color.a : 0, fadeSeconds);
}

void WindowView::Leave()
{
    Release();
    Ref<CanvasGroup> group = Object()->Get<CanvasGroup>();
    group->blocksTouches = group->interactable = false;
    Tween::Fade(group, 0, fadeSeconds);
    if (card)
        Tween::Scale(card, 0.7f, fadeSeconds);
    Destroy(Object(), fadeSeconds);
}

}
