#pragma once

#include "engine/ui/Widget.h"

namespace Engine {

class Button : public Widget, public ClickHandler {
public:
    Event<> CLICKED;
    Event<> PRESSED;
    Event<> RELEASED; // after each PRESSED, also without a click or when the button goes

    // As a tap would.
    void Click();

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override { Click(); }
    void OnDisable() override;
};

}
