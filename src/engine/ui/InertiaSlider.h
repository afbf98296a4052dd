#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Slider.h"

namespace Engine {

// A slider for whole numbers, which a quick finger throws on a little. For choosing one of many; no window
// has so many choices yet.
class InertiaSlider : public Slider {
public:
    Event<float> OnValueChangedByInertia; // with the number it has come to

    float ValueByInertia() const { return _told; }
    void SetValueByInertia(float value); // glides there
    void SetValueInstant(float value);

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

private:
    float Whole(float value) const;
    void Tell(float value);
    void GlideTo(float value);

    Tween _glide;
    float _told = 0;
    float _speed = 0;     // of the finger's last move, in values per second
    int64_t _movedIn = 0; // the frame of that move
};

}
