/*
 * Reports a slider's value in whole numbers and lets it run on after release. A drag measures the
 * finger's speed and tells a changed whole number at once; the release adds a short throw and
 * glides to the nearest number, which is told only when the glide ends. A press or an instant
 * value kills a running glide.
 */
#include "engine/ui/InertiaSlider.h"

#include "base/Numbers.h"
#include "base/Time.h"

namespace Engine {

float InertiaSlider::Whole(float value) const
{
    return std::clamp(std::nearbyint(value), Min(), Max());
}

void InertiaSlider::Tell(float value)
{
    _told = value;
    OnValueChangedByInertia.Invoke(value);
}

void InertiaSlider::GlideTo(float value)
{
    _glide.Kill();
    _glide = Tween::Slide(Ref<Slider>(this), value, 0.3f).With(Ease::Linear);
}

void InertiaSlider::SetValueByInertia(float value)
{
    value = Whole(value);
    GlideTo(value);
    _glide.Then(this, [this, value] { Tell(value); });
}

void InertiaSlider::SetValueInstant(float value)
{
    _glide.Kill();
    SetValue(value);
    Tell(value);
}

void InertiaSlider::OnPointerDown(PointerEvent& event)
{
    _glide.Kill();
    Slider::OnPointerDown(event);
    Tell(Whole(Value()));
}

void InertiaSlider::OnDrag(PointerEvent& event)
{
    float before = Value();
    Slider::OnDrag(event);
    constexpr float unrest = 2; // pixels
    bool isQuick = length(event.delta) > unrest && Time::UnscaledDelta() > 0;
    _speed = isQuick ? (Value() - before) / Time::UnscaledDelta() : 0;
    _movedIn = Time::Frame();
    if (float whole = Whole(Value()); whole != _told)
        Tell(whole);
}

void InertiaSlider::OnPointerUp(PointerEvent& event)
{
    Slider::OnPointerUp(event);
    constexpr float seconds = 0.1f;
    bool isThrown = Time::Frame() - _movedIn <= 1; // a finger is mostly lifted a moment after its last move
    // At 20 values per second the throw adds 2, so 3.4 becomes 5.4 and the glide ends at 5.
    SetValueByInertia(Value() + (isThrown ? _speed * seconds : 0));
}

}
