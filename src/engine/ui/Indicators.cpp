#include "engine/ui/Indicators.h"

#include "base/Format.h"
#include "base/Numbers.h"
#include "engine/assets/Assets.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Engine {

// --- Counter

void Counter::SetValue(int64_t value)
{
    _value = value;
    Tween::KillAll(this);
    number->SetText(Format("{0:N0}", value));
}

void Counter::CountTo(int64_t value)
{
    int64_t shown = std::exchange(_value, value);
    Tween::KillAll(this);
    Tween::Change<int64_t>(this, shown, value, 0.6f,
        [this](int64_t number) { this->number->SetText(Format("{0:N0}", number)); });
    Tween::PunchScale(number, Vec3(0.15f), 0.3f);
}

// --- ProgressBar

void ProgressBar::Show(int64_t value, int64_t goal)
{
    ShowPart(goal > 0 ? static_cast<float>(value) / static_cast<float>(goal) : 0,
        Format("{0:N0} / {1:N0}", value, goal));
}

void ProgressBar::ShowPart(float part, std::string_view words)
{
    // A little is as long as the bar is high, so that its ends stay round.
    Vec2 size = RectOf(*fill)->Size();
    float least = size.x > 0 ? size.y / size.x : 0;
    fill->SetFillAmount(part > 0 ? std::clamp(part, std::min(least, 1.f), 1.f) : 0);
    number->SetText(words);
}

// --- ItemCard

void ItemCard::Show(const std::string& sprite, std::string_view words)
{
    picture->SetSprite(Assets::Load<Sprite>(sprite));
    amount->SetText(words);
}

// --- Badge

void Badge::Show(int32_t count)
{
    number->SetText(Format("{0}", count));
    Object()->SetActive(count > 0);
}

}
