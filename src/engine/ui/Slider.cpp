/*
 * Keeps a value within its range and shows it by the anchors of fill and handle. Places are
 * counted in parts of the way, from 0 to 1 in the slider's direction; only Place and PartAt know
 * about axis and reversal. A finger goes through PartAt and OnDrag to Set, which limits the value,
 * moves the parts and then tells the listeners.
 */
#include "engine/ui/Slider.h"

#include "engine/scene/Property.h"

namespace Engine {

void Slider::Set(float value, bool tells)
{
    // NaN fails the comparison and so becomes _min.
    value = value > _min ? std::min(value, _max) : _min;
    if (value == _value)
        return;
    _value = value;
    PlaceParts();
    if (tells)
        CHANGED.Invoke(value);
}

void Slider::SetRange(float min, float max)
{
    _min = min;
    _max = max;
    Set(_value, true);
    // Set returns early if the value stays the same, yet its place may change: 5 is half of 0 to
    // 10, but a quarter of 0 to 20.
    PlaceParts();
}

void Slider::SetDirection(SliderDirection direction)
{
    _direction = direction;
    PlaceParts();
}

void Slider::OnEnable()
{
    Widget::OnEnable();
    PlaceParts();
}

// --- Parts of the way from the one end to the other

static Axis AxisOf(SliderDirection direction)
{
    // Relies on the order of the enum, where both horizontal directions come first.
    return direction <= SliderDirection::RightToLeft ? Axis::X : Axis::Y;
}

static bool IsReversed(SliderDirection direction)
{
    return direction == SliderDirection::RightToLeft || direction == SliderDirection::TopToBottom;
}

float Slider::HandleStart() const
{
    // The handle's beginning has only the rest of the way to itself: with size 0.2, a value in the
    // middle puts it at 0.4, and the handle reaches to 0.6.
    return _max > _min ? (_value - _min) / (_max - _min) * (1 - HandleSize()) : 0;
}

void Slider::PlaceParts()
{
    float start = HandleStart();
    Place(fill, 0, start);
    Place(handle, start, start + HandleSize());
}

void Slider::Place(const Ref<LayoutRect>& rect, float from, float to) const
{
    if (!rect)
        return;
    // Mirrored, 0 to 0.3 becomes 0.7 to 1. The pair is complete before either variable is
    // overwritten.
    if (IsReversed(_direction))
        std::tie(from, to) = std::pair(1 - to, 1 - from);
    auto axis = static_cast<int>(AxisOf(_direction));
    Vec2 min = rect->AnchorMin(), max = rect->AnchorMax();
    min[axis] = from;
    max[axis] = to;
    rect->SetAnchors(min, max);
}

float Slider::PartAt(const Vec2& screenPoint) const
{
    Ref<LayoutRect> part = handle ? handle : fill;
    // Anchors refer to the parent, so the finger is measured there too.
    Ref<SceneObject> way = part ? part->Object()->Parent() : Object();
    auto axis = static_cast<int>(AxisOf(_direction));
    Rect rect = RectOf(*way)->GetRect();
    float length = rect.Size()[axis];
    float at = length > 0 ? (RectOf(*way)->ScreenToLocal(screenPoint)[axis] - rect.Min()[axis]) / length : 0;
    return IsReversed(_direction) ? 1 - at : at;
}

// --- The player

void Slider::OnPointerDown(PointerEvent& event)
{
    Widget::OnPointerDown(event);
    bool isOnHandle = handle && handle->ContainsScreenPoint(event.position);
    // Gripped at the handle, it keeps its distance to the finger and doesn't jump. Elsewhere its
    // middle comes under the finger.
    _grip = isOnHandle ? PartAt(event.position) - HandleStart() : HandleSize() / 2;
    OnDrag(event);
}

void Slider::OnDrag(PointerEvent& event)
{
    // The reverse of HandleStart. A handle that covers the whole way has nowhere to go and would
    // divide by zero.
    if (IsPressed() && IsInteractable() && HandleSize() < 1)
        Set(_min + (PartAt(event.position) - _grip) / (1 - HandleSize()) * (_max - _min), true);
}

const std::vector<Property>& Slider::Properties() const
{
    static const auto properties =
        JoinProperties(Widget::Properties(), {{"value", &Slider::Value, &Slider::SetValue}});
    return properties;
}

// --- Scrollbar

void Scrollbar::SetSize(float size)
{
    _size = Clamp01(size);
    PlaceParts();
}

}
