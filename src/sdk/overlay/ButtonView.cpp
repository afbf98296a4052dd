/*
 * Swaps a button's caption for a loader and runs the countdown that keeps a button locked.
 * SetCooldown starts the CountDown routine, which rewrites the time every second and unlocks the
 * button at the end.
 */
#include "sdk/overlay/ButtonView.h"

#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"

namespace ZandorraSDK {

using namespace Placement;

void ButtonView::ShowLoader(bool isLoading)
{
    SetActive(loader, isLoading);
    SetActive(caption, !isLoading);
}

void ButtonWithCooldown::SetCooldown(uint32_t seconds)
{
    // Otherwise two countdowns would write to the same text, and the earlier one could unlock the
    // button too soon.
    Stop(_countDown);
    _countDown = Start(CountDown(seconds));
}

Routine ButtonWithCooldown::CountDown(uint32_t seconds)
{
    SetInteractable(false);
    // 125 seconds show as 2:05 and 3600 as 60:00, since hours are not split off. With 0 the button
    // is unlocked without a wait.
    for (; seconds > 0; --seconds) {
        time->SetText(Format("{0}:{1:D2}", seconds / 60, seconds % 60));
        co_await Seconds(1);
    }
    time->SetText("");
    SetInteractable(true);
}

void BuildLoadingCaption(Build& b, std::string_view caption)
{
    auto words = b.Caption("caption", Stretch(24, 8, 24, 8), Theme::buttonSize, caption);
    BuildLoader(b, Centre(), words->GetColor()).Hidden();
}

void BuildCooldownCaption(Build& b, std::string_view caption)
{
    auto line = b.Row("line", {}, [&] {
        b.Caption("caption", {}, Theme::textSize, caption)->SetColor(Theme::azure);
        b.Caption("time", {}, Theme::textSize, "0:00")->SetColor(Theme::azure);
    });
    line->SetControlsSize(Axis::X, true);
    BuildLoader(b, Centre(), Theme::azure).Hidden();
}

}
