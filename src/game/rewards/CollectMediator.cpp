/*
 * Builds the parts that windows with rewards share: a dark ground, a collect button and a whole
 * stage. The names of the parts are those that CollectMediator reaches through its view, and it
 * fills in the texts and rewards that stay empty here.
 */
#include "game/rewards/CollectMediator.h"

#include "engine/assets/LongPhones.h"
#include "engine/ui/QuickTaps.h"
#include "engine/ui/SafeArea.h"

namespace Game {

using namespace Placement;

void BuildNight(Build& b)
{
    // A band across the full width, between two fractions of the height.
    auto part = [](float from, float to) {
        return Place{.anchorMin = {0, from}, .anchorMax = {1, to}, .hasSize = true};
    };
    b.Panel("veil", Fill(), {.color = Theme::navy.WithAlpha(0.8f)});
    b.Panel("dusk", part(0.3f, 0.7f), {.color = Theme::navy, .top = Theme::navy.WithAlpha(0)});
    b.Panel("dark", part(0, 0.3f), {.color = Theme::navy});
    // Turned over, so that its solid end meets the counters and it fades downwards.
    b.Panel("sky", part(0.78f, 0.92f).Turned(180), {.color = Theme::navy, .top = Theme::navy.WithAlpha(0)});
    b.Panel("counters", part(0.92f, 1), {.color = Theme::navy});
}

void BuildCollectButton(Build& b)
{
    auto collect = b.Button("collect", Bottom(110).Sized(680, 198), Theme::yesButton,
        [&] { b.Caption("caption", Fill(), 96, "COLLECT"); });
    // CollectRewardAction plays the sound of collecting.
    collect->isSilent = true;
    collect.Hidden();
}

void ShowCollectButton(const Ref<Button>& collect)
{
    CatchQuickTaps(); // they have hurried what comes before it
    SetActive(collect, true);
    collect->GetTransform()->SetLocalScale({});
    Tween::Scale(collect, 1, 0.3f).With(Ease::OutBack);
}

void BuildRewardStage(Build& b, const Build::Children& hero)
{
    BuildNight(b);
    b.Box("safe", Fill(), [&] {
         b.Confetti("confetti");
         b.Box("card", Upright(1080), [&] {
             b.Box("middle", Size(1080, 1920).Scaled(Tall(1, 1.1f)), [&] {
                 // Rays and glow lie behind the middle of the hero: 960 - 450 = 510 from the top,
                 // and 300 + 420 / 2 = 510.
                 b.Rays("rays", Centre(0, 450).Sized(2300, 2300), Theme::light.WithAlpha(0.6f));
                 b.Glow("glow", Centre(0, 450).Sized(1000, 1000), Theme::light.WithAlpha(0.7f));
                 b.Box("hero", Top(300).Sized(420, 420), hero);
                 b.Ribbon("title", Top(690).Sized(840, 150), {}, Theme::grape);
                 b.Text("description", Top(880).Sized(860, 110));
                 b.Box("room", Top(1000).Sized(940, 560),
                     [&] { b.Use<RewardCellsView>("rewards", Size(940, 560)); });
             });
             BuildCollectButton(b);
         });
     }).With<SafeArea>();
}

}
