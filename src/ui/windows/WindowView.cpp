#include "ui/windows/WindowView.h"

#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"

namespace Game {

void WindowView::OnStart()
{
    Object()->GetOrAdd<CanvasGroup>()->SetAlpha(0);
    Tween::Fade(Object(), 1, 0.15f);
    if (!card)
        return;
    card->SetLocalScale(Vec3(0.7f));
    Tween::Scale(card, 1, 0.3f).With(Ease::OutBack);
}

void WindowView::Leave()
{
    constexpr float seconds = 0.15f;
    Release();
    Ref<CanvasGroup> group = Object()->GetOrAdd<CanvasGroup>();
    group->blocksTouches = group->interactable = false;
    Tween::Fade(group, 0, seconds);
    if (card)
        Tween::Scale(card, 0.7f, seconds);
    Destroy(Object(), seconds);
}

}
