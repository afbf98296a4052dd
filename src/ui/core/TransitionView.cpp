#include "ui/core/TransitionView.h"

namespace Game {

using namespace Placement;

static constexpr float wayOut = 1300; // half of the widest screen, and what reaches beyond the middle

void TransitionView::BuildSides(
    Build& b, const Color& color, const Build::Children& onRight, const Build::Children& onLeft)
{
    auto addSide = [&](const char* name, float from, float to, const Build::Children& children) {
        b.Panel(name, {.anchorMin = {from, 0}, .anchorMax = {to, 1}, .hasSize = true}, {.color = color}, [&] {
            Vec2 middle(from > 0 ? 0 : 1, 0.5f);
            b.Box("middle", Place{.anchorMin = middle, .anchorMax = middle}.Sized(1080, 1920), children);
        });
    };
    b.Panel("gap", Fill(), Theme::clear); // nothing is touched between them while they move
    addSide("leftSide", 0, 0.5f, onLeft);
    addSide("rightSide", 0.5f, 1, onRight);
}

Tween TransitionView::Show()
{
    if (!IsVisible())
        PlaceSides(wayOut);
    Object()->SetActive(true);
    return SlideTo(0);
}

void TransitionView::Cover()
{
    Tween::KillAll(this);
    PlaceSides(0);
    Object()->SetActive(true);
}

Tween TransitionView::Hide()
{
    return SlideTo(wayOut).Then(this, [this] { Object()->SetActive(false); });
}

Tween TransitionView::SlideTo(float way)
{
    constexpr float seconds = 0.5f;
    Tween::KillAll(this);
    return Tween::Change<float>(this, rightSide->AnchoredPosition().x, way, seconds, [this](float way) {
        PlaceSides(way);
    }).With(Ease::InOutCubic);
}

void TransitionView::PlaceSides(float way)
{
    leftSide->SetAnchoredPosition(Axis::X, -way);
    rightSide->SetAnchoredPosition(Axis::X, way);
}

}
