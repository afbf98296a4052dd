/*
 * Shows the accounts remembered on the device, apart from the present one, and lets the player
 * enter or remove one, connect another or go on as a guest. The builder leaves the column of
 * accounts empty, and the state fills it on entering with clones of a sleeping row. Entering an
 * account and playing as a guest are routines that send a request and move the overlay on if the
 * answer has switched the account. Removing one changes the storage first and then builds the rows
 * again from what is left.
 */
#include "engine/assets/Views.h"
#include "engine/ui/QuickTaps.h"
#include "sdk/account/AccountRequests.h"
#include "sdk/account/ZandorraIdLocalStorage.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/account/overlay/AccountView.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/DeleteAccountView.h"
#include "sdk/account/overlay/PageState.h"
#include "sdk/overlay/Pages.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class AccountSelectionWindow : public Window {
public:
    SLOT(Column, accounts);
    SLOT(Button, connect);
    SLOT(ButtonView, playAsGuest);
    SLOT(DeleteAccountView, deletion);
    TEMPLATE(AccountView, account);
};

class AccountSelectionWindowState : public PageState {
    void OnEnterState() override
    {
        _window = OpenPage<AccountSelectionWindow>("ConnectedAccount");
        HideEmail();
        bool isRegistered = _account->GetAccount()->isRegistered;
        // A registered player goes back by way of SignOut. For a guest no way back is set here,
        // and playAsGuest is hidden, as there is nothing to sign out of.
        if (isRegistered)
            SetWayBack([this] { _overlay->Transition(SignOut()); });
        SetActive(_window->playAsGuest, isRegistered);
        _window->playAsGuest->CLICKED.Add(this, [this] { Start(PlayAsGuest()); });
        _window->connect->CLICKED.Add(this, [this] { _overlay->Transition(Login()); });
        OfferDeletion(_window->deletion);
        ShowAccounts();
    }

    void ShowAccounts()
    {
        // The old rows go first, so this can be called again after a removal without showing an
        // account twice.
        DestroyChildren(_window->accounts->Object());
        for (const SavedEmail& saved : _storage->Data().savedEmails) {
            // A copy for the handlers: they are called long after this loop, when Remove may have
            // changed the list that saved refers to.
            String email = saved.email;
            if (email == _account->GetAccount()->email)
                continue;
            Ref<AccountView> row = Clone(_window->account, _window->accounts->Object());
            row->email->SetText(email);
            row->select->CLICKED.Add(this, [=, this] { Start(Enter(email, row->select)); });
            row->remove->CLICKED.Add(this, [=, this] { Remove(email); });
        }
    }

    Routine Enter(String email, Ref<ButtonView> button)
    {
        // Lives until the routine ends, and so across the repeated attempts that Send may make.
        Busy busy(*this, button);
        SwitchResponse answer =
            co_await Send([&] { return _requests->EnterSavedAccount(email); }, Track("account"));
        // Send also returns answers that failed, once the player has dealt with them, so a switch
        // has to be checked for. An expired token leads to signing in with the same address
        // already filled in; other failures stay on this page.
        if (answer.isSwitched)
            _overlay->Transition(MainWindow());
        else if (answer.IsTokenExpiredError())
            _overlay->Transition(LoginWithEmail(email));
    }

    void Remove(const String& email)
    {
        _storage->Change([&](ZandorraIdLocalData& data) { data.RemoveSavedEmail(email); });
        CatchQuickTaps(); // the next one comes to lie under the finger
        // Asked after the change, so it goes by what is left: with no account to offer, the page
        // gives way to Login.
        if (_storage->Data().HasAccounts())
            ShowAccounts();
        else
            _overlay->Transition(Login());
    }

    Routine PlayAsGuest()
    {
        Busy busy(*this, _window->playAsGuest);
        _analytics->OnWindowClickAction(AnalyticsWindowType::LoginWindow, "ZID_off");
        SwitchResponse answer = co_await Send([this] { return _requests->PlayAsGuest(); }, Track("signOut"));
        // Reported for a failure, too, with the outcome as a flag. The "close" action below is
        // reported just before the overlay really closes.
        _analytics->OnSignOutCompleted(AnalyticsWindowType::LoginWindow, answer.isSwitched);
        if (!answer.isSwitched)
            co_return;
        _analytics->OnWindowClickAction(AnalyticsWindowType::LoginWindow, "close");
        _overlay->Close();
    }

    Ref<AccountSelectionWindow> _window;

    Inject<ZandorraIdLocalStorage> _storage{this};
    Inject<AccountRequests> _requests{this};
};

void BuildAccountSelection(Build& b)
{
    ListPage(b, "#AccountSelectionWindow.Title", [&] {
        b.Column("accounts", {});
        MainButton(b, "connect", "#AccountSelectionWindow.Connect");
        QuietButton(b, "playAsGuest", "#AccountSelectionWindow.PlayAsGuest");
        b.Box("deletion", Size(940, 160), [&] { BuildDeleteAccountView(b); });
    });
    // The pattern for the rows lies outside the list and sleeps, so it is not seen itself and
    // DestroyChildren on the column does not touch it.
    b.Sleeping<AccountView>("account", Size(940, 150), Theme::row, [&] { BuildAccountView(b); });
}

}

Overlay::Way AccountSelection()
{
    return Overlay::To<AccountSelectionWindowState>();
}

void AddAccountSelection(Views& views)
{
    // The name is the one given to OpenPage with "Account" in front; the two have to change
    // together.
    views.Add<AccountSelectionWindow>("AccountConnectedAccount", BuildAccountSelection);
}

}
