/*
 * Asks a yes or no question and hands the answer to whoever waits. Ask opens the window and gives
 * out one shared task; the buttons and the back key settle it through Answer, while disabling the
 * window drops it unanswered.
 */
#include "sdk/overlay/Popup.h"

namespace ZandorraSDK {

using namespace Placement;

void Popup::OnCreate()
{
    yes->CLICKED.Add(this, [this] { Answer(true); });
    if (no)
        no->CLICKED.Add(this, [this] { Answer(false); });
}

Task<bool> Popup::Ask()
{
    Open();
    if (!_answer)
        _answer.emplace();
    return _answer->GetTask();
}

void Popup::Answer(bool isYes)
{
    Close();
    // Taken out before it is set, so a second tap finds nothing to answer and whoever goes on from
    // here can ask anew.
    if (auto answer = std::exchange(_answer, std::nullopt))
        answer->Set(isYes);
}

void Popup::OnEscape()
{
    if (!no || no->Object()->IsActive()) // a hidden "no" can't be said by the back key either
        Answer(false);
}

void Popup::OnDisable()
{
    Window::OnDisable();
    _answer.reset();
}

void BuildPopup(Build& b, const std::string& picture, std::string_view title, std::string_view message,
    const Build::Children& answers)
{
    b.Popup([&] {
        b.Image("picture", Size(170, 170), picture);
        b.Caption("title", Size(740, 80), Theme::buttonSize, title);
        b.Text("message", {}, Theme::textSize, message);
        b.Row("answers", {}, answers);
    });
}

}
