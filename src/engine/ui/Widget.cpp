/*
 * Decides from a widget's own setting and its groups whether it takes a press, and calls ShowState
 * so that derived classes can show the result.
 */
#include "engine/ui/Widget.h"

#include "engine/scene/Property.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace Engine {

bool Widget::IsInteractable() const
{
    return _isInteractable && CanvasGroup::IsInteractable(*Object());
}

void Widget::SetInteractable(bool interactable)
{
    _isInteractable = interactable;
    ShowState();
}

void Widget::OnPointerDown(PointerEvent& event)
{
    // A second press while the widget is not interactable does not end one that has begun.
    _isPressed |= IsInteractable();
    ShowState();
}

void Widget::OnPointerUp(PointerEvent& event)
{
    _isPressed = false;
    ShowState();
}

void Widget::OnEnable()
{
    _isPressed = false; // a copy may be made of what the player drags
    ShowState();
}

void Widget::OnDisable()
{
    _isPressed = false;
}

Ref<Image> Widget::TargetImage() const
{
    // Null where the target is another kind of graphic.
    return dynamic_cast<Image*>(targetGraphic.Get());
}

const std::vector<Property>& Widget::Properties() const
{
    static const auto properties = JoinProperties(
        Component::Properties(), {{"interactable", &Widget::Interactable, &Widget::SetInteractable}});
    return properties;
}

}
