#include "sdk/overlay/ActionText.h"

#include "base/Text.h"

namespace ZandorraSDK {

// Brackets pair up in their order, whichever way they open. One without a partner only vanishes.
void ActionText::SetText(std::string_view text)
{
    std::vector<std::string> parts = Split(Replace(text, "]", "["), "[");
    std::string marked;
    for (size_t i = 0; i < parts.size(); ++i) {
        bool isAction = i % 2 && i + 1 < parts.size();
        marked += isAction ? Mark(i / 2, parts[i]) : parts[i];
    }
    SetMarkedText(marked);
}

std::string ActionText::Mark(size_t action, std::string_view words)
{
    return fmt::format("<link={}><color=#4a86c8>{}</color></link>", action, words);
}

void ActionText::OnEnable()
{
    Text::OnEnable();
    receivesTouches = true;
}

void ActionText::OnPointerClick(PointerEvent& event)
{
    auto link = FindLink(event.position);
    auto number = link ? ParseNumber<size_t>(*link) : std::nullopt; // texts from servers may have others
    if (number && *number < actions.size())
        actions[*number]();
}

}
