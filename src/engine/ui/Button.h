#pragma once

#include "engine/ui/Widget.h"

namespace Engine {

// The button's plate sinks while it is pressed, with all that lies on it, and is grey while it can't be
// pressed.
class Button : public Widget, public ClickHandler {
public:
    OPTIONAL(LayoutRect, keyTop); // holds what lies on it

    Event<> CLICKED;
    Event<> PRESSED;
    Event<> RELEASED; // after each PRESSED, also without a click or when the button goes

    // Raised before the click of any button that makes the common sound.
    static inline Event<> TAPPED;
    static void Sound() { TAPPED.Invoke(); } // also for what is pressed without being a button
    bool isSilent = false; // leaves the sound to whoever hears the click

    void SetCaption(std::string_view words);
    void Click();

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override { Click(); }
    void OnDisable() override;

protected:
    void ShowState() override;
};

}
