/*
 * Shows numbers, progress and badges by setting texts, fills and colours. Values that run are
 * driven by tweens, and a value set directly takes over from a tween still under way.
 */
#include "engine/ui/Indicators.h"

#include "base/Format.h"
#include "base/Numbers.h"
#include "engine/assets/Theme.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Engine {

// --- Counter

std::string WriteInFull(int64_t value)
{
    return Format("{0:N0}", value);
}

Tween CountIn(const Ref<Text>& text, int64_t from, int64_t to, float seconds, WriteNumber write)
{
    text->SetText(write(from));
    // The count remembers how often the text was set, including by itself. Once somebody else sets
    // it, the numbers differ and the tween runs on without writing. So the first text must be set
    // before this is read.
    return Tween::Change<int64_t>(text, from, to, seconds,
        [text, write = std::move(write), mine = text->TimesSet()](int64_t value) mutable {
            if (text->TimesSet() != mine)
                return;
            text->SetText(write(value));
            mine = text->TimesSet();
        });
}

void Counter::SetValue(int64_t value)
{
    _value = value;
    number->SetText(write(value));
}

void Counter::CountTo(int64_t value)
{
    CountIn(number, _value, value, 0.5f, write);
    // Holds the goal at once, so another count begins there and not at the number just shown.
    _value = value;
    Tween::PunchScale(number, Vec3(0.15f), 0.3f);
}

// --- ProgressBar

void ProgressBar::Show(int64_t value, int64_t goal)
{
    // A goal of zero or less counts as reached and fills the bar.
    ShowPart(goal > 0 ? static_cast<float>(value) / static_cast<float>(goal) : 1,
        Format("{0:N0} / {1:N0}", value, goal));
}

void ProgressBar::ShowPart(float part, std::string_view words)
{
    SetPart(part);
    number->SetText(words);
}

void ProgressBar::SetPart(float part)
{
    // A move still running would overwrite the new part.
    Tween::KillAll(this);
    _part = Clamp01(part);
    ShowFill();
}

Tween ProgressBar::MoveTo(float part, float seconds)
{
    Tween::KillAll(this);
    return Tween::Change<float>(this, _part, Clamp01(part), seconds, [this](float part) {
        _part = part;
        ShowFill();
    });
}

void ProgressBar::OnSizeChanged()
{
    if (fill)
        ShowFill();
}

// The least that is shown is as long as the bar is high, so that its ends stay round. As much is missing to
// the end until it is reached.
void ProgressBar::ShowFill()
{
    Vec2 size = RectOf(*fill)->Size();
    // A bar of 200 x 20 has a least of 0.1, so a part of 0.01 shows as 0.108 and one of 0.5 as
    // 0.5. The limit of one half keeps the least from passing its counterpart on a short bar.
    float least = size.x > 0 ? std::min(size.y / size.x, 0.5f) : 0;
    bool isUnderWay = _part > 0 && _part < 1;
    fill->SetFillAmount(isUnderWay ? Lerp(least, 1 - least, _part) : _part);
}

// --- Badge

void Badge::Show(int32_t count)
{
    // A negative count gives a smaller dot without a number; zero hides the badge.
    bool isDot = count < 0; // red is only what can be taken now
    Object()->Get<Image>()->SetColor(isDot ? Theme::amber : Theme::coral);
    RectOf(*this)->SetSize(Vec2(isDot ? 32 : 52));
    number->SetText(isDot ? "" : Format("{0}", count));
    Object()->SetActive(count != 0);
}

}
