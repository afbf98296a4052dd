/*
 * Checks whether a text has the form of an e-mail address and colours the field's border to match.
 */
#include "sdk/overlay/EmailInputField.h"

#include "engine/assets/Theme.h"
#include "engine/ui/Image.h"

namespace ZandorraSDK {

static bool IsLetter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

static bool Holds(std::string_view text, std::string_view signs)
{
    // The check for an empty text is needed because all_of is true for one.
    return !text.empty() && std::ranges::all_of(text, [&](char c) {
        return IsLetter(c) || (c >= '0' && c <= '9') || signs.find(c) != signs.npos;
    });
}

bool EmailInputField::IsTextValid() const
{
    std::string_view text = GetText();
    // Splits at the first @ and the last dot: mail.example.org after the @ gives the domain
    // mail.example and the ending org. A second @ lands in one of these and is refused there.
    size_t at = text.find('@'), dot = text.rfind('.');
    if (at == text.npos || dot == text.npos || dot < at)
        return false;
    std::string_view name = text.substr(0, at), domain = text.substr(at + 1, dot - at - 1);
    std::string_view ending = text.substr(dot + 1);
    return Holds(name, "._%+-") && Holds(domain, ".-") && ending.size() >= 2 &&
           std::ranges::all_of(ending, IsLetter);
}

void EmailInputField::RefreshLabel()
{
    InputField::RefreshLabel();
    Color border = IsEditing() ? Theme::azure : IsTextValid() ? Theme::leaf : Theme::coral;
    // An empty field that is not being edited gets its own colour instead of the one for invalid
    // text.
    Object()->Get<Image>()->SetBorder(4, !IsEditing() && GetText().empty() ? Theme::sand : border);
}

// While the game was in the background, the phone has taken its keyboard away.
void EmailInputField::OnPause(bool isPaused)
{
    if (!isPaused)
        EndEditing();
}

}
