/*
 * Shows an input field as a row of boxes with one digit in each. The inherited field keeps the
 * text and the selection, and RefreshLabel copies the text into the boxes.
 */
#include "sdk/account/overlay/CodeInputField.h"

#include "base/Text.h"
#include "engine/assets/Build.h"

namespace ZandorraSDK {

using namespace Placement;

static bool IsDigit(char32_t character)
{
    return character >= '0' && character <= '9';
}

bool CodeInputField::IsCodeValid() const
{
    // The length is checked too, as all_of is also true for an empty text.
    return std::ssize(GetText()) == digits.Count() && std::ranges::all_of(GetText(), IsDigit);
}

uint32_t CodeInputField::GetCode() const
{
    return *ParseNumber<uint32_t>(GetText());
}

// The boxes take the place of the usual look.
void CodeInputField::OnCreate()
{
    characterLimit = digits.Count();
    isAllowed = IsDigit;
    targetGraphic->SetAlpha(0);
    SetActive(label, false);
    SetActive(placeholder, false);
}

// Takes digits at once: there is nothing else to do in its window.
void CodeInputField::OnEnable()
{
    InputField::OnEnable();
    Activate();
}

void CodeInputField::RefreshLabel()
{
    int32_t length = std::ssize(GetText());
    for (int32_t i = 0; i < digits.Count(); ++i) {
        digits[i]->SetText(i < length ? GetText().substr(i, 1) : "");
        // After three digits length is 3, so boxes[3], the fourth, gets the azure border; after
        // six none does.
        boxes[i]->SetBorder(4, i == length ? Theme::azure : Theme::sand);
    }
}

void CodeInputField::TakeDigits()
{
    Activate();
    // A complete code is selected from 0 to 6, so the next digit replaces all of it. Otherwise
    // both ends are 6, which selects nothing.
    SetSelection(IsCodeValid() ? 0 : characterLimit, characterLimit);
}

void CodeInputField::OnPointerClick(PointerEvent&)
{
    if (IsInteractable())
        TakeDigits();
}

void CodeInputField::OnPause(bool isPaused)
{
    if (!isPaused)
        EndEditing();
}

void BuildCodeBoxes(Build& b)
{
    for (int i = 0; i < 6; ++i) {
        b.Panel(
            "boxes", Left(140.f * i).Sized(120, 160), Theme::row, [&] { b.Caption("digits", Fill(), 100); });
    }
}

}
