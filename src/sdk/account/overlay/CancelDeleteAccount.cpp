/*
 * Asks whether a requested deletion of the account shall be called off, and returns to where the
 * page was opened. The state is given that way back when it is made and uses it for leaving, for
 * going back and after a successful request. On entering it fills the window with the present game
 * and the address, hiding what is missing. A request that fails leaves the player on the page,
 * free to try again or to leave.
 */
#include "engine/assets/Views.h"
#include "sdk/account/AccountRequests.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/ApplicationIconView.h"
#include "sdk/account/overlay/PageState.h"
#include "sdk/overlay/Pages.h"
#include "sdk/overlay/TruncatedText.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class CancelDeleteAccountWindow : public Window {
public:
    SLOT(LayoutRect, presentGame);
    SLOT(ApplicationIconView, icon); // of the present game
    SLOT(TruncatedText, email);      // a guest has none
    SLOT(ButtonView, cancelDeletion);
    SLOT(Button, leave);
};

class CancelDeleteAccountState : public PageState {
public:
    // The way is kept for the whole life of the state, because the page can be opened from
    // different places.
    explicit CancelDeleteAccountState(Overlay::Way previous) : _previous(std::move(previous)) {}

private:
    void OnEnterState() override
    {
        _window = OpenPage<CancelDeleteAccountWindow>("CancelDeleteAccount");
        // May be null. Then the whole box is hidden, and the icon is not touched.
        const UserApplicationData* present = PresentGame();
        SetActive(_window->presentGame, present);
        if (present)
            _window->icon->SetIconUrl(present->iconUrl);
        _window->email->SetText(_account->GetAccount()->email);
        SetActive(_window->email, !_account->GetAccount()->email.empty());
        _window->cancelDeletion->CLICKED.Add(this, [this] { Start(CancelDeletion()); });
        // Passed on without being moved from, as the handler below and CancelDeletion use the same
        // way.
        _window->leave->CLICKED.Add(this, [this] { _overlay->Transition(_previous); });
        SetWayBack([this] { _overlay->Transition(_previous); });
    }

    Routine CancelDeletion()
    {
        // Stands until the routine ends, so it also covers the time in which the player is asked
        // to retry.
        Busy busy(*this, _window->cancelDeletion);
        ServerResult answer = co_await Send(
            [this] { return _requests->CancelDeleteAccount(); }, Track("cancelDeleteAccountRequest"));
        // Send has already shown or tracked an error by now, so there is nothing left to do about
        // one here.
        if (!answer.IsError())
            _overlay->Transition(_previous);
    }

    Overlay::Way _previous;
    Ref<CancelDeleteAccountWindow> _window;

    Inject<AccountRequests> _requests{this};
};

void BuildCancelDeleteAccount(Build& b)
{
    auto words = [&] {
        // The box holds the icon and its placeholder tile, so that hiding presentGame takes both
        // away.
        b.Box("presentGame", Size(120, 120), [&] { BuildIcon(b, Centre()); });
        b.Caption("email", Size(760, 60), Theme::textSize);
        b.Text("hint", Size(760, 120), Theme::textSize, "#CancelDeleteAccountWindow.Description");
    };
    // The names of the buttons have to match the slots of the window, where the state looks for
    // them.
    AskPage(b, "account_keep", "#CancelDeleteAccountWindow.Title", words, [&] {
        MainButton(b, "cancelDeletion", "#CancelDeleteAccountWindow.Keep");
        TextButton(b, "leave", "#CancelDeleteAccountWindow.Back");
    });
}

}

Overlay::Way CancelDeleteAccount(Overlay::Way previous)
{
    return Overlay::To<CancelDeleteAccountState>(std::move(previous));
}

void AddCancelDeleteAccount(Views& views)
{
    // OpenPage is given the same name without the leading "Account".
    views.Add<CancelDeleteAccountWindow>("AccountCancelDeleteAccount", BuildCancelDeleteAccount);
}

}
