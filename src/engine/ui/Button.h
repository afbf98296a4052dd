#pragma once

#include "engine/ui/Widget.h"

namespace Engine {

class Button : public Widget, public ClickHandler {
public:
    Event<> CLICKED;
    Event<> PRESSED;
    Event<> RELEASED; // after each PRESSED, also without a click

    // As a tap would.
    void Click();

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override { Click(); }
};

}
