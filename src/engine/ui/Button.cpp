/*
 * Turns pointer events into the button's own events and shows its state on the plate. Widget keeps
 * the pressed state; each handler reads it before the base class can change it, so PRESSED is
 * raised only when the button goes down and RELEASED only when it was down.
 */
#include "engine/ui/Button.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Engine {

void Button::SetCaption(std::string_view words)
{
    Object()->FindBelow<Text>()->SetText(words);
}

void Button::Click()
{
    // Checked here and not in the pointer handler, so that it also holds for clicks made by code.
    if (!IsActiveAndEnabled() || !IsInteractable())
        return;
    if (!isSilent)
        Sound();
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
    // Without this, whoever began something on PRESSED would never hear its end when the button is
    // disabled under a finger.
    bool wasPressed = IsPressed();
    Widget::OnDisable();
    if (wasPressed)
        RELEASED.Invoke();
}

void Button::ShowState()
{
    Widget::ShowState();
    Ref<Image> plate = TargetImage();
    if (!plate)
        return;
    plate->SetKeyState(!Interactable() ? KeyState::Locked : IsPressed() ? KeyState::Down : KeyState::Up);
    if (keyTop) {
        // Both offsets move by the same amount, so the key top sinks without changing its size:
        // with an edge of 12 they go from 12 and 0 to 0 and -12.
        float edge = plate->GetPlate().edge, sunk = IsPressed() ? edge : 0;
        keyTop->SetOffsetMin({0, edge - sunk});
        keyTop->SetOffsetMax({0, -sunk});
    }
}

}
