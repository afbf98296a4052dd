/*
 * Gives buttons a loading display and a countdown. ShowLoader swaps the caption for three pulsing
 * dots, whose motion starts and stops with the loader's being enabled and disabled. SetCooldown
 * locks a button and runs a routine that writes the remaining time each second and unlocks it at
 * the end. The builders at the bottom create the captions and the hidden dots that these classes
 * work with.
 */
#include "sdk/account/overlay/ButtonView.h"

#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"

namespace ZandorraSDK {

using namespace Placement;

void LoaderView::OnEnable()
{
    for (int32_t i = 0; i < dots.Count(); ++i) {
        // Back to full first, as the last fade may have been cut off halfway. The dots then start
        // 0, 0.15 and 0.3 seconds late, which makes a wave.
        dots[i]->SetAlpha(1);
        Tween::Fade(dots[i], 0.2f, 0.4f).BackAndForth().After(0.15f * i);
    }
}

void LoaderView::OnDisable()
{
    for (const Ref<Graphic>& dot : dots)
        Tween::KillAll(dot);
}

void ButtonView::ShowLoader(bool isLoading)
{
    SetActive(loader, isLoading);
    SetActive(caption, !isLoading);
}

void ButtonWithCooldown::SetCooldown(uint32_t seconds)
{
    // An earlier countdown has to end first, or two would write the same text and the older could
    // unlock the button too soon.
    Stop(_countDown);
    _countDown = Start(CountDown(seconds));
}

Routine ButtonWithCooldown::CountDown(uint32_t seconds)
{
    SetInteractable(false);
    // With 0 seconds the loop is skipped and the button is unlocked at once.
    for (; seconds > 0; --seconds) {
        // 75 seconds read 1:15, and 5 read 0:05.
        time->SetText(Format("{0}:{1:D2}", seconds / 60, seconds % 60));
        co_await Seconds(1);
    }
    time->SetText("");
    SetInteractable(true);
}

static void BuildLoader(Build& b, const Color& color)
{
    auto loader = b.Box("loader", Size(150, 30), [&] {
        // Dots of 30 at 0, 60 and 120 fill the box's width of 150 exactly.
        for (int i = 0; i < 3; ++i)
            b.Panel("dots", Left(60.f * i).Sized(30, 30), {.color = color, .corners = 15});
    });
    loader.Hidden();
}

void BuildLoadingCaption(Build& b, std::string_view caption)
{
    auto words = b.Caption("caption", Stretch(24, 8, 24, 8), Theme::buttonSize, caption);
    // The dots take the caption's colour, since they stand in its place.
    BuildLoader(b, words->GetColor());
}

void BuildCooldownCaption(Build& b, std::string_view caption)
{
    auto line = b.Row("line", {}, [&] {
        b.Caption("caption", {}, Theme::textSize, caption)->SetColor(Theme::azure);
        b.Caption("time", {}, Theme::textSize, "0:00")->SetColor(Theme::azure);
    });
    line->SetControlsSize(Axis::X, true);
    BuildLoader(b, Theme::azure);
}

}
