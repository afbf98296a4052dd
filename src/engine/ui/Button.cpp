#include "engine/ui/Button.h"

namespace Engine {

void Button::Click()
{
    if (IsActiveAndEnabled() && IsInteractable())
        CLICKED.Invoke();
}

void Button::OnPointerDown(PointerEvent& event)
{
    bool wasPressed = IsPressed(); // by another finger
    Widget::OnPointerDown(event);
    if (IsPressed() && !wasPressed)
        PRESSED.Invoke();
}

void Button::OnPointerUp(PointerEvent& event)
{
    bool wasPressed = IsPressed();
    Widget::OnPointerUp(event);
    if (wasPressed)
        RELEASED.Invoke();
}

void Button::OnDisable()
{
    bool wasPressed = IsPressed();
    Widget::OnDisable();
    if (wasPressed)
        RELEASED.Invoke();
}

}
