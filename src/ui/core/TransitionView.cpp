#include "ui/core/TransitionView.h"

namespace Game {

static constexpr float wayOut = 1300; // half of the widest screen, and what reaches beyond the middle

void TransitionView::BuildSides(Build& b, const Color& color, const Build::Children& children)
{
    b.Panel("leftSide", {.anchorMin = {0, 0}, .anchorMax = {0.5f, 1}}, {.color = color});
    b.Panel("rightSide", {.anchorMin = {0.5f, 0}, .anchorMax = {1, 1}}, {.color = color}, [&] {
        Place middle{.anchorMin = {0, 0.5f}, .anchorMax = {0, 0.5f}};
        b.Box("middle", middle.Sized(1080, 1920), children);
    });
}

Tween TransitionView::Show()
{
    Object()->SetActive(true);
    return Slide(wayOut, 0);
}

Tween TransitionView::Hide()
{
    return Slide(0, wayOut).Then(this, [this] { Object()->SetActive(false); });
}

Tween TransitionView::Slide(float from, float to)
{
    constexpr float seconds = 0.5f;
    Tween::KillAll(this);
    return Tween::Change<float>(this, from, to, seconds, [this](float way) {
        leftSide->SetAnchoredPosition(Axis::X, -way);
        rightSide->SetAnchoredPosition(Axis::X, way);
    }).With(Ease::InOutCubic);
}

}
