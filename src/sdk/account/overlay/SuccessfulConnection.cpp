/*
 * Tells the player that the account is connected and waits for one button. Where that button leads
 * depends on how the overlay was opened: it ends a fast sign-in and otherwise goes on to the main
 * window.
 */
#include "engine/assets/Views.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/PageState.h"
#include "sdk/overlay/Pages.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class SuccessfulConnectionWindow : public Window {
public:
    SLOT(Button, accept);
};

class SuccessfulConnectionState : public PageState {
    void OnEnterState() override
    {
        // No way back is set after this, so the arrow stays locked and the escape key quits. Quit
        // reports the closing under the window type given here.
        auto window =
            OpenPage<SuccessfulConnectionWindow>("SuccessfulConnection", AnalyticsWindowType::ProfileWindow);
        window->accept->CLICKED.Add(this, [this] {
            // Closing lets ShowFastAuth finish and tell its caller whether the player has signed
            // in.
            if (_overlay->IsFastAuth())
                _overlay->Close();
            else
                _overlay->Transition(MainWindow());
        });
    }
};

void BuildSuccessfulConnection(Build& b)
{
    auto words = [&] {
        b.Text("hint", Size(760, 120), Theme::textSize, "#SuccessfulConnectionWindow.Description");
    };
    AskPage(b, "account_registered", "#SuccessfulConnectionWindow.Title", words,
        [&] { MainButton(b, "accept", "#Common.Continue"); });
}

}

Overlay::Way SuccessfulConnection()
{
    return Overlay::To<SuccessfulConnectionState>();
}

void AddSuccessfulConnection(Views& views)
{
    views.Add<SuccessfulConnectionWindow>("AccountSuccessfulConnection", BuildSuccessfulConnection);
}

}
