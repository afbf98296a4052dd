#include "ui/core/TransitionView.h"

#include "engine/scene/SceneObject.h"

namespace Game {

// How far a side must go to be out of sight: half of the screen, and what reaches beyond the middle.
float TransitionView::WayOut() const
{
    return std::max(1300.f, RectOf(*this)->Width() / 2 + 580);
}

Tween TransitionView::Show()
{
    if (!IsVisible())
        PlaceSides(WayOut());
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
    return SlideTo(WayOut()).Then(this, [this] { Object()->SetActive(false); });
}

Tween TransitionView::SlideTo(float way)
{
    constexpr float seconds = 0.5f;
    Tween::KillAll(this);
    return Tween::Change<float>(this, _way, way, seconds, [this](float way) {
        PlaceSides(way);
    }).With(Ease::InOutCubic);
}

void TransitionView::PlaceSides(float way)
{
    _way = way;
    for (const Ref<LayoutRect>& side : leftSide)
        side->SetAnchoredPosition(Axis::X, -way);
    for (const Ref<LayoutRect>& side : rightSide)
        side->SetAnchoredPosition(Axis::X, way);
}

}
