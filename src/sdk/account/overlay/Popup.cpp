/*
 * Turns a popup window into a yes-or-no question that can be awaited, and builds the plain popups
 * for errors, lost connection and warnings. Ask opens the window and hands out the task of a
 * stored answer; a touch on either button closes the window and settles that answer.
 */
#include "sdk/account/overlay/Popup.h"

#include "engine/assets/Build.h"

namespace ZandorraSDK {

using namespace Placement;

void Popup::OnCreate()
{
    yes->CLICKED.Add(this, [this] { Answer(true); });
    // The error popup is built with "yes" alone, so this button may be missing.
    if (no)
        no->CLICKED.Add(this, [this] { Answer(false); });
}

Task<bool> Popup::Ask()
{
    Open();
    // Asking again while an answer is pending joins that one instead of replacing it.
    if (!_answer)
        _answer.emplace();
    return _answer->GetTask();
}

void Popup::Answer(bool isYes)
{
    Close();
    // The answer is taken out of the field before it is set, so code that resumes on it can Ask
    // again and get a new one.
    if (auto answer = std::exchange(_answer, std::nullopt))
        answer->Set(isYes);
}

void Popup::OnDisable()
{
    Window::OnDisable();
    _answer.reset();
}

static void BuildPopup(Build& b, const std::string& picture, std::string_view title, std::string_view message,
    const Build::Children& buttons)
{
    b.Popup([&] {
        b.Image("picture", Size(170, 170), picture);
        b.Caption("title", Size(740, 80), Theme::buttonSize, title);
        b.Text("message", {}, Theme::textSize, message);
        b.Row("answers", {}, buttons);
    });
}

void BuildErrorWindow(Build& b)
{
    BuildPopup(b, "account_warning", "", "", [&] { b.Button("yes", {}, "#Common.Close"); });
}

void BuildNoConnectionWindow(Build& b)
{
    BuildPopup(b, "account_connection", "#NoConnectionWindow.Title", "#NoConnectionWindow.Description", [&] {
        b.Button("no", {}, "#Common.Close");
        b.Button("yes", {}, "#Common.Retry", Theme::yesButton);
    });
}

void BuildWarningWindow(Build& b)
{
    BuildPopup(b, "account_warning", "#WarningWindow.Title", "", [&] {
        b.Button("yes", {}, "#Common.Continue");
        b.Button("no", {}, "#Common.Cancel", Theme::yesButton); // the better answer
    });
}

}
