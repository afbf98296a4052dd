/*
 * Shows the chosen option in the caption and, while open, a row for each option. SetSilently keeps
 * value and caption in step, and only SetValue raises CHANGED. Rows are made on opening and
 * destroyed on closing, so an option added in between appears at the next opening. The list closes
 * once something else is selected, which is why Open selects the dropdown itself.
 */
#include "engine/ui/Dropdown.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"

namespace Engine {

void Dropdown::Clear()
{
    Close();
    _options.clear();
    SetSilently(0);
}

void Dropdown::Add(std::string option)
{
    _options.push_back(std::move(option));
    // Sets the same value again to fill in the caption, which is empty after Clear until the first
    // option arrives.
    SetSilently(_value);
}

void Dropdown::SetValue(int32_t option)
{
    if (option == _value || option < 0 || option >= static_cast<int32_t>(_options.size()))
        return;
    SetSilently(option);
    CHANGED.Invoke(option);
}

void Dropdown::SetSilently(int32_t option)
{
    bool isThere = option >= 0 && option < static_cast<int32_t>(_options.size());
    // With options there, an index outside of them is ignored. With none it is kept and the
    // caption emptied: a 2 set at that time shows its caption once the third option is added.
    if (!isThere && !_options.empty())
        return;
    _value = option;
    if (caption)
        caption->SetText(isThere ? _options[option] : "");
}

void Dropdown::OnCreate()
{
    Close();
}

void Dropdown::OnDisable()
{
    Widget::OnDisable();
    Close();
}

void Dropdown::OnPointerClick(PointerEvent& event)
{
    if (!IsInteractable())
        return;
    if (IsOpen())
        Close();
    else
        Open();
}

void Dropdown::Open()
{
    // Clears away the rows of an earlier opening, which would otherwise stay beside the new ones.
    Close();
    Ref<Canvas> layer = list->Object()->GetOrAdd<Canvas>(); // above all that comes later
    layer->overridesOrder = true;
    layer->order = std::numeric_limits<int32_t>::max();
    SetActive(list, true);
    for (int32_t option = 0; option < static_cast<int32_t>(_options.size()); ++option)
        AddRow(option);
    // Rows lie edge to edge from the top: at a height of 80, five options need 400, and option 2
    // starts at 160.
    list->content->SetSize(Axis::Y, RectOf(*row)->Height() * _options.size());
    list->SetPosition({0, 1});
    if (Ref<EventSystem> events = EventSystem::Current())
        events->Select(Object());
}

void Dropdown::AddRow(int32_t option)
{
    Ref<Button> button = Clone(row, list->content->Object(), {}, true);
    if (Ref<Text> text = button->Object()->FindBelow<Text>())
        text->SetText(_options[option]);
    _rows.push_back(button->Object());
    float height = RectOf(*row)->Height();
    RectOf(*button)->SetInset(Edge::Top, height * option, height);
    button->CLICKED.Add(this, [this, option] {
        // Closed first, so that whoever hears CHANGED finds the list closed already.
        Close();
        SetValue(option);
    });
}

void Dropdown::Close()
{
    SetActive(list, false);
    for (const Ref<SceneObject>& object : std::exchange(_rows, {}))
        Destroy(object);
}

void Dropdown::OnLateUpdate()
{
    if (!IsOpen())
        return;
    Ref<EventSystem> events = EventSystem::Current();
    // Without an EventSystem nothing counts as touched elsewhere, and the list stays open until it
    // is closed in another way.
    bool isTouchedElsewhere = events && events->Selected() != Object();
    if (isTouchedElsewhere || !IsInteractable())
        Close();
}

}
