/*
 * Builds a treasure chest from plain panels and animates it with tweens. The closed and the open
 * lid are both laid out from the start over one shared body, the open one hidden, so opening means
 * swapping which is active. The panels called wood and metal bear the names of the view's slots,
 * through which SetKind recolours them.
 */
#include "game/rewards/ChestView.h"

#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "game/rewards/Sparks.h"

namespace Game {

using namespace Placement;

namespace {

struct Kind {
    std::string_view animation; // as the settings name it
    Color wood, metal;
};
const Kind kinds[] = {
    {"chest_gold", Color::Hex(0xdd554c), Theme::amber},
    {"chest_wood", Color::Hex(0xb9774a), Color::Hex(0xb8c4d6)},
};

}

// The whole name has to match, and an unknown one gets the colours of the first entry. The dark
// lining and the lock have other names and keep their colours.
void ChestView::SetKind(std::string_view animation)
{
    auto found = std::ranges::find(kinds, animation, &Kind::animation);
    const Kind& kind = found == std::end(kinds) ? kinds[0] : *found;
    for (const Ref<Image>& part : wood)
        part->SetColor(kind.wood);
    for (const Ref<Image>& part : metal)
        part->SetColor(kind.metal);
}

Routine ChestView::Fall()
{
    // Wherever the chest is at the call counts as the ground, so it must be at rest: a call in the
    // middle of a hop would leave it too high.
    Vec3 ground = GetTransform()->LocalPosition();
    GetTransform()->SetLocalPosition(ground + Vec3(0, 1600, 0));
    co_await Tween::MoveLocal(this, ground, 0.35f).With(Ease::InQuad);
    Sequence squash;
    squash.Append(Tween::Scale(this, {1.12f, 0.84f, 1}, 0.08f))
        .Append(Tween::Scale(this, 1, 0.15f).With(Ease::OutBack));
    co_await squash;
    for (float side : {1.f, -1.f}) {
        // Not awaited, so that the chest tilts while it hops. A tilt takes 0.3 s and a hop 0.22 s,
        // so the first tilt still runs when the second begins.
        Tween::PunchRotation(this, {0, 0, 5 * side}, 0.3f, 2);
        Sequence hop;
        hop.Append(Tween::MoveLocal(this, ground + Vec3(0, 70, 0), 0.11f).With(Ease::OutQuad))
            .Append(Tween::MoveLocal(this, ground, 0.11f).With(Ease::InQuad));
        co_await hop;
    }
}

void ChestView::Burst()
{
    SetActive(lid, false);
    SetActive(openLid, true);
    Tween::PunchScale(this, Vec3(0.1f), 0.4f, 3);
    ScatterSparks(Object(), mouth->Position(), 30, 5);
}

// --- How it looks

static void BuildBands(Build& b, float height, const Plate& plate)
{
    for (float x : {-310.f, -190.f, 190.f, 310.f}) {
        bool isOuter = std::abs(x) > 200;
        b.Panel("metal", Bottom().Moved(x, 0).Sized(isOuter ? 100 : 60, height), plate);
    }
}

static void BuildChest(Build& b)
{
    constexpr Color dark = Color::Hex(0x8e2a35);
    b.Lie(Size(770, 700));

    b.Box("openLid", Fill(), [&] {
         b.Panel("metal", Bottom(330).Sized(678, 330),
             {.color = Theme::amber, .corners = 110, .roundAt = Edge::Top}, [&] {
                 b.Panel(
                     "inside", Stretch(44, 40, 44, 0), {.color = dark, .corners = 80, .roundAt = Edge::Top});
             });
         b.Rays("rays", Centre(0, 10).Sized(2600, 2600));
         b.Glow("glow", Centre(0, 10).Sized(760, 420));
         b.Box("mouth", Centre(0, 10).Sized(10, 10));
     }).Hidden();
    b.Box("lid", Bottom(330).Sized(720, 230), [&] {
        // The bands are rectangles as high as the lid, and the mask cuts them to its round
        // corners.
        b.Panel("wood", Fill(), {.color = dark, .corners = 110, .roundAt = Edge::Top}, [&] {
             BuildBands(b, 230, {.color = Theme::amber});
         }).With<Mask>();
    });

    b.Panel("wood", Bottom().Sized(720, 280), {.color = dark, .corners = 40, .edge = 22, .shadow = 14});
    BuildBands(b, 280, {.color = Theme::amber, .corners = 36, .roundAt = Edge::Bottom, .edge = 22});
    // Hides the gap between body and lid: the body ends at 280, both lids begin at 330, and this
    // strip reaches from 262 to 352.
    b.Panel("metal", Bottom(262).Sized(770, 90), {.color = Theme::amber, .corners = 42, .edge = 22});
    b.Panel("shine", Bottom(322).Moved(-190, 0).Sized(290, 14),
        {.color = Colors::white.WithAlpha(0.5f), .corners = 7});
    b.Panel("lock", Bottom(120).Sized(180, 210),
        {.color = Mix(Theme::light, Colors::white, 0.35f), .corners = 56, .edge = 16, .shadow = 6}, [&] {
            b.Panel("hole", Centre(0, 26).Sized(64, 64), {.color = Theme::ink, .corners = Theme::round});
            b.Panel("hole", Centre(0, -12).Sized(28, 76), {.color = Theme::ink, .corners = 14});
        });
}

void AddChestView(Views& views)
{
    views.Add<ChestView>(BuildChest);
}

}
