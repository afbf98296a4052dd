/*
 * Asks the player to look for an answer before writing a ticket, on a page with two buttons. One
 * leads on to the form and takes along the id of the question that didn't help, if there is one;
 * the other goes back. Nothing is loaded or sent here.
 */
#include "engine/assets/Views.h"
#include "sdk/overlay/Pages.h"
#include "sdk/support/overlay/SupportState.h"
#include "sdk/support/overlay/SupportWays.h"

namespace ZandorraSDK {

namespace {

class TicketConfirmWindow : public Window {
public:
    SLOT(Button, write);
    SLOT(Button, cancel);
};

class TicketConfirmState : public SupportState {
public:
    TicketConfirmState(Overlay::Way previous, String questionId)
        : SupportState(std::move(previous)),
          _questionId(std::move(questionId))
    {}

private:
    void OnEnterState() override
    {
        auto window = OpenPage<TicketConfirmWindow>("TicketDialogueWindow", TextOf("Support.FAQ"));
        // The form gets `_previous` instead of `Here()`, so its way back skips this page and the
        // player isn't asked again.
        window->write->CLICKED.Add(
            this, [this] { _overlay->Transition(TicketForm(_previous, _questionId)); });
        // No routine runs under the dots here, so this leaves at once.
        window->cancel->CLICKED.Add(this, [this] { GoBack(); });
    }

    String _questionId;
};

void BuildTicketConfirm(Build& b)
{
    auto words = [&] {
        b.Text("hint", Placement::Size(760, 160), Theme::textSize, "#Support.Confirm.Description");
    };
    AskPage(b, "support_agent", "#Support.Confirm.Title", words, [&] {
        MainButton(b, "write", "#Support.Ask");
        TextButton(b, "cancel", "#Support.Confirm.Back");
    });
}

}

Overlay::Way TicketConfirm(Overlay::Way previous, String questionId)
{
    return Overlay::To<TicketConfirmState>(std::move(previous), std::move(questionId));
}

void AddTicketConfirm(Views& views)
{
    views.Add<TicketConfirmWindow>("SupportTicketDialogueWindow", BuildTicketConfirm);
}

}
