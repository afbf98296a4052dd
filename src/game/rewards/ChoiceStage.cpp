/*
 * Draws a stage with curtain, title and close button, and fills it with things to choose. Build
 * lays down one sleeping choice, which Show clones for each entry, so the look of them all is set
 * in BuildChoice. Parts that are built later lie above earlier ones, which is why the hero comes
 * before the curtain and the choices. What a tap does is left to the caller of Show.
 */
#include "game/rewards/ChoiceStage.h"

#include "engine/assets/LongPhones.h"
#include "engine/ui/SafeArea.h"

namespace Game {

using namespace Placement;

// The views come back in the order of the things, so an index into one list fits the other.
// Earlier clones stay, so a second call would add to them.
std::vector<Ref<ChoiceView>> ChoiceStageView::Show(const std::vector<Rewards>& things)
{
    constexpr float inFullSize = 3;
    // Up to three choices keep their size; four shrink to 3 / 4 = 0.75. With none the division
    // gives infinity, and the scale stays 1.
    choices->GetTransform()->SetLocalScale(Vec3(std::min(1.f, inFullSize / float(things.size()))));
    std::vector<Ref<ChoiceView>> views;
    for (const Rewards& rewards : things) {
        views.push_back(Clone(choice, choices->Object()));
        views.back()->rewards->SetItems(rewards);
    }
    return views;
}

// --- How it looks

static void BuildCurtain(Build& b)
{
    constexpr Color red = Color::Hex(0xc94a4c), shade = Color::Hex(0xaa3a40);
    // From the outside in, so that each fold overlaps the one behind it: the first covers 450 to
    // 850 from the middle, the second begins at 830.
    for (int32_t fold = 4; fold >= 0; --fold) { // a phone shows only the first fold
        for (float side : {-1.f, 1.f})
            b.Panel("wing", Centre(side * (650 + 380 * float(fold)), 200).Sized(400, 3300),
                {.color = fold % 2 ? shade : red, .corners = 40, .shadow = 10});
    }
    auto addStripe = [&](int32_t stripe, float shift) {
        constexpr float width = 154;
        Place place = Top(-400).Moved(width * float(stripe) + shift, 0).Sized(width, 740);
        Color color = stripe % 2 ? shade : red;
        b.Panel("hem", place.Moved(0, -10),
            {.color = Theme::amber, .corners = width / 2, .roundAt = Edge::Bottom, .shadow = 10});
        b.Panel("stripe", place, {.color = color, .corners = width / 2, .roundAt = Edge::Bottom});
    };
    // The shift closes the seam at the edge of a screen 1080 wide: stripe 4 begins at 4 * 154 - 77
    // + 1 = 540.
    for (int32_t stripe = 15; stripe > 3; --stripe) { // these begin where a phone's screen ends
        addStripe(-stripe, -1);
        addStripe(stripe, 1);
    }
    for (int32_t stripe = -3; stripe <= 3; ++stripe)
        addStripe(stripe, 0);
}

static void BuildChoice(Build& b)
{
    const Color top = Mix(Theme::leaf, Colors::white, 0.32f);
    b.Button("pick", Bottom().Sized(320, 250),
        {.color = Theme::leaf, .corners = 60, .edge = 28, .shadow = 12}, [&] {
            // A circle squeezed to 0.28 of its height, which makes the button look like a round
            // pedestal seen from above.
            b.Panel("top", On(Edge::Top).Sized(320, 320).Scaled(1, 0.28f),
                {.color = top, .corners = Theme::round});
            b.Caption("caption", Centre(0, -16).Sized(280, 100), 76, "PICK");
        });
    auto rewards = b.Use<BareRewardCellsView>("rewards", Bottom(228).Sized(320, 340));
    Top().Sized(250, 80).ApplyTo(*RectOf(*rewards->cell->words)); // below the prizes, which stand
    Bottom(20).Sized(170, 170).Scaled(1.25f).ApplyTo(
        *RectOf(*rewards->cell->pictures[0]->Object()->Parent()));
    b.Panel("badge", Bottom(214).Moved(90, 0).Sized(170, 70), Theme::badge, [&] {
         b.Caption("discount", Size(150, 60), 40);
     }).Hidden();
}

void ChoiceStageView::Build(Engine::Build& b, std::string_view title, const Build::Children& hero)
{
    b.Panel("stage", Fill(), {.color = Color::Hex(0x4a3f92), .top = Color::Hex(0x2b2560)});
    b.Rays("light", Centre(0, 240).Sized(2800, 2800), Theme::grape.WithAlpha(0.3f));
    b.Panel("floor", Bottom(Tall(-510, -420)).Sized(1000, 1000).Scaled(2.6f, 1.56f),
        {.color = Color::Hex(0xae7648), .corners = Theme::round});
    b.Box("safe", Fill(), [&] {
         b.Box("room", Upright(1080), [&] {
             b.Box("middle", Size(1080, 1920).Scaled(Tall(1, 1.15f)), hero);
             BuildCurtain(b);
             b.Caption("title", Top(80).Sized(800, 140), 104, title);
             b.Row("choices", Bottom(Tall(170, 260)).Sized(1040, 600), [&] {
                  b.Sleeping<ChoiceView>("choice", Size(320, 600), [&] { BuildChoice(b); });
              })->SetChildAlignment(Alignment::LowerCenter);
             b.Box("corner", Stretch(60, 80, 60, 0), [&] { b.CloseButton(); });
         });
     }).With<SafeArea>();
}

}
