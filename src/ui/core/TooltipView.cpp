/*
 * Builds a bubble with an arrow and keeps it beside its target until time or a touch ends it. Show
 * stores the data and starts Live, which fades the view in, waits and destroys it. Meanwhile
 * OnLateUpdate turns the target into a rectangle in the view's own coordinates, and PointAt places
 * both parts by it.
 */
#include "ui/core/TooltipView.h"

#include "app/audio/AudioHelper.h"
#include "base/Time.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Fitters.h"
#include "ui/core/Taps.h"

namespace Game {

using namespace Placement;

static const Plate dark{.color = Theme::navy, .corners = 36, .shadow = 8};
static constexpr float arrowSize = 44;

void TooltipView::BuildBubble(Build& b, const Build::Children& children)
{
    // The arrow is a square on its corner. It is built before the bubble, which hides its inner
    // half.
    b.Panel("arrow", Size(arrowSize, arrowSize), {.color = dark.color, .corners = 6})
        ->GetTransform()
        ->SetLocalEulerAngles({0, 0, 45});
    b.Panel("bubble", {}, dark, children)
        .With<Column>([](Column& column) {
            column.SetPadding({.left = 36, .right = 36, .top = 28, .bottom = 28});
            column.SetSpacing(Theme::gap);
            column.SetChildAlignment(Alignment::UpperCenter);
            column.SetControlsSize(Axis::X, true);
        })
        .With<SizeFitter>([](SizeFitter& fitter) {
            fitter.SetFit(Axis::X, SizeFitter::Fit::Preferred);
            fitter.SetFit(Axis::Y, SizeFitter::Fit::Preferred);
            fitter.SetMaximum(Axis::X, 620);
        });
}

void TooltipView::Show(const TooltipData& data)
{
    _data = data;
    AudioHelper::TriggerPlay(AudioTrigger::UICommonButtonClick);
    Start(Live());
}

void TooltipView::OnLateUpdate()
{
    auto toLocal = [this](const Vec3& point) { return Vec2(GetTransform()->ToLocal(point)); };
    // A world position goes before a target. With neither of them the bubble stays where it was
    // built.
    if (_data.WorldPosition) {
        Vec3 foot = *_data.WorldPosition, top = foot + Vec3(0, _data.Height, 0);
        PointAt(Rect::Between(toLocal(foot), toLocal(top)));
    } else if (_data.Target) {
        auto corners = RectOf(*_data.Target)->WorldCorners();
        // Corners 0 and 2 lie opposite each other, which is enough to span the rectangle.
        PointAt(Rect::Between(toLocal(corners[0]), toLocal(corners[2])));
    }
}

void TooltipView::PointAt(const Rect& target)
{
    Rect screen = RectOf(*this)->GetRect();
    // Above about two thirds of the height the bubble goes below the target. On a screen from -960
    // to 960 the limit is near 307.
    bool isBelow = target.Center().y > screen.y + screen.height * 0.66f;
    Vec2 edge(target.Center().x, (isBelow ? target.Min() : target.Max()).y);
    Vec2 base = edge + Vec2(0, isBelow ? -arrowSize : arrowSize);

    float reach = (screen.width - bubble->Width()) / 2 - Theme::margin;
    // The pivot is on the side that faces the target, so a taller bubble grows away from it.
    bubble->SetPivot({0.5f, isBelow ? 1 : 0});
    // The bubble stops at the margins, while the arrow isn't held back and goes on pointing at a
    // target near the side.
    bubble->SetAnchoredPosition({std::clamp(base.x, -reach, reach), base.y});
    arrow->SetAnchoredPosition(base);
}

Routine TooltipView::Live()
{
    constexpr float fadeSeconds = 0.3f;
    Object()->Get<CanvasGroup>()->SetAlpha(0);
    Tween::Fade(Object(), 1, fadeSeconds);
    // Lets the tooltip end with its target, even when it would otherwise stay until touched.
    Life target = _data.Target ? _data.Target->GetLife() : Life();
    double end = Time::Now() + _data.ShowDuration;
    co_await Seconds(0.3); // the touch that has opened it doesn't count, nor a quick second one
    Ref<Button> button = bubble->Object()->FindBelow<Button>();
    co_await Until([=, isOver = false]() mutable {
        // A press is new for one frame only, so it is remembered here until the button has been
        // let go.
        isOver |= IsPressedAnew() || Time::Now() >= end || target.IsOver();
        return isOver && !(button && button->IsPressed()); // a button counts when the finger leaves it
    });
    co_await Tween::Fade(Object(), 0, fadeSeconds);
    Destroy(Object());
}

}
