/*
 * Asks the player whether to stay with the present account or choose another. Staying and the
 * header's arrow both lead to the main window, while switching leads to the account selection. The
 * page only moves between states and leaves the account itself unchanged.
 */
#include "engine/assets/Views.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/PageState.h"
#include "sdk/overlay/Pages.h"
#include "sdk/overlay/TruncatedText.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class SignOutWindow : public Window {
public:
    SLOT(TruncatedText, email);
    SLOT(Button, cancel);
    SLOT(Button, switchAccount);
};

class SignOutWindowState : public PageState {
    void OnEnterState() override
    {
        // A local reference is enough, as the handlers below capture only the state.
        auto window = OpenPage<SignOutWindow>("SignOut", AnalyticsWindowType::SignOutWindow);
        window->email->SetText(_account->GetAccount()->email);
        window->cancel->CLICKED.Add(this, [this] { _overlay->Transition(MainWindow()); });
        window->switchAccount->CLICKED.Add(this, [this] { _overlay->Transition(AccountSelection()); });
        // Must follow OpenPage, which clears the way back.
        SetWayBack([this] { _overlay->Transition(MainWindow()); });
    }
};

void BuildSignOut(Build& b)
{
    auto words = [&] {
        b.Caption("email", Size(760, 60), Theme::textSize);
        b.Text("hint", Size(760, 120), Theme::textSize, "#SignOutWindow.Description");
    };
    AskPage(b, "account_leave", "#SignOutWindow.Title", words, [&] {
        // The prominent button keeps the account, and leaving it is offered as plain text.
        MainButton(b, "cancel", "#SignOutWindow.Stay");
        TextButton(b, "switchAccount", "#SignOutWindow.Switch");
    });
}

}

Overlay::Way SignOut()
{
    return Overlay::To<SignOutWindowState>();
}

void AddSignOut(Views& views)
{
    views.Add<SignOutWindow>("AccountSignOut", BuildSignOut);
}

}
