/*
 * Moves the aim of the attack game to and fro and tells whether it is within the ring. Init sets
 * speed, ring size and bonus text, OnUpdate swings the aims, and IsHit reads the position of the
 * last one. The usual order is Init, StopAnimation, IsHit, since stopped aims stay where they are.
 */
#include "game/attack/AttackTickerView.h"

#include "base/Format.h"
#include "base/Time.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"

#include <numbers>

namespace Game {

using namespace Placement;

// Used both to draw the ring and to measure a hit, so that the two agree.
static constexpr float targetWidth = 520;

void AttackTickerView::Init(float aimSpeed, float targetSize, float bonusMultiplier)
{
    _speed = aimSpeed;
    target->SetLocalScale(Vec3(targetSize));
    bonus->SetText(Format("×{0:0.##}", bonusMultiplier));
}

bool AttackTickerView::IsHit() const
{
    float x = RectOf(*aims[aims.Count() - 1])->AnchoredPosition().x;
    // With a scale of 0.5 the limit is 520 / 2 * 0.5 = 130 to either side, and exactly 130 is a
    // miss.
    return std::abs(x) < targetWidth / 2 * target->LocalScale().x;
}

void AttackTickerView::OnUpdate()
{
    constexpr float swingSeconds = 2.2f, reach = 405, lag = 0.022f;
    _swing += _speed * Time::Delta() / swingSeconds;
    for (int32_t i = 0; i < aims.Count() && _speed > 0; ++i) {
        // The last aim has no lag, and the first of four is 0.066 of a swing behind it. At the
        // starting value of -0.25 the sine is -1, which puts the last aim at -405, the left end.
        float angle = 2 * std::numbers::pi_v<float> * (_swing - lag * float(aims.Count() - 1 - i));
        RectOf(*aims[i])->SetAnchoredPosition(Axis::X, reach * std::sin(angle));
    }
}

// --- How it looks

static void BuildCross(Build& b, const Color& color, float width, float margin)
{
    b.Ring("ring", Size(250 + 2 * margin, 250 + 2 * margin), width, color);
    for (Vec2 side : {Vec2(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
        // For the right side and a width of 30 this gives a bar of 96 by 30: long outwards, narrow
        // across.
        Vec2 size = Vec2(width) + 66.f * Vec2(std::abs(side.x), std::abs(side.y));
        b.Panel("bar", Centre(135 * side.x, 135 * side.y).Sized(size.x, size.y),
            {.color = color, .corners = Theme::round});
    }
}

static void BuildTicker(Build& b)
{
    b.Lie(Size(targetWidth, targetWidth));
    b.Box("target", Fill(), [&] {
        b.Ring("rim", Size(targetWidth + 12, targetWidth + 12), 48, Colors::white);
        b.Ring("ring", Fill(), 36, Theme::amber);
        b.Panel("badge", Top(-60).Sized(220, 110),
            {.color = Theme::amber, .corners = Theme::round, .edge = 10, .shadow = 6},
            [&] { b.Caption("bonus", Fill(), Theme::titleSize); });
    });
    // Four, to fill the four slots, from faint to opaque, because the last one is the aim that
    // counts.
    for (float alpha : {0.1f, 0.2f, 0.35f, 1.f}) {
        b.Group("aims", Size(250, 250), [&] {
             // The white cross is 12 wider than the coral one over it, which leaves an outline of
             // 6 around the bars.
             BuildCross(b, Colors::white, 30, 6);
             BuildCross(b, Theme::coral, 18, 0);
         })->SetAlpha(alpha);
    }
}

void AddAttackTicker(Views& views)
{
    views.Add<AttackTickerView>(BuildTicker);
}

}
