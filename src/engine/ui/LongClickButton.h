#pragma once

#include "base/Time.h"
#include "engine/ui/Button.h"

namespace Engine {

// A button that does something else when it was held. None of our windows has one so far.
class LongClickButton : public Button {
public:
    Event<> LONG_CLICKED; // after the release of a press that lasted longer than this
    float longClickSeconds = 1;

    void OnPointerDown(PointerEvent& event) override
    {
        if (!IsPressed()) // by another finger
            _pressedAt = Time::RealSinceStart();
        Button::OnPointerDown(event);
    }
    void OnPointerUp(PointerEvent& event) override
    {
        bool isLong = IsPressed() && Time::RealSinceStart() - _pressedAt > longClickSeconds;
        Button::OnPointerUp(event);
        if (isLong)
            LONG_CLICKED.Invoke();
    }

private:
    double _pressedAt = 0;
};

}
