/*
 * Keeps the state of a switch and its mark in step, whether a tap, other code or a property
 * changes it.
 */
#include "engine/ui/Toggle.h"

#include "engine/scene/Property.h"

namespace Engine {

void Toggle::SetOn(bool isOn)
{
    if (isOn == _isOn)
        return;
    // State and mark are new before listeners hear of it.
    SetSilently(isOn);
    CHANGED.Invoke(isOn);
}

void Toggle::SetSilently(bool isOn)
{
    _isOn = isOn;
    ShowState();
}

void Toggle::Click()
{
    if (IsInteractable())
        SetOn(!_isOn);
}

void Toggle::ShowState()
{
    Widget::ShowState();
    if (mark)
        mark->SetEnabled(_isOn);
}

const std::vector<Property>& Toggle::Properties() const
{
    static const auto properties =
        JoinProperties(Widget::Properties(), {{"isOn", &Toggle::IsOn, &Toggle::SetOn}});
    return properties;
}

}
