/*
 * Covers the start of the overlay with a loading window and then picks the first page. Run waits
 * for the window, starts the server connection and looks at the stored data and the account to
 * choose the way. ReinitState keeps the window but replaces Run: it repeats one request until it
 * succeeds and then closes the overlay.
 */
#include "base/Waits.h"
#include "engine/assets/Views.h"
#include "sdk/account/AccountRequests.h"
#include "sdk/account/ZandorraIdLocalStorage.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/account/overlay/AccountState.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/overlay/LoadingWindow.h"

namespace ZandorraSDK {

namespace {

class LoadingScreenState : public AccountState {
protected:
    void OnEnterState() override
    {
        // Where MayLeave is false, as in ReinitState, neither the quit button nor escape gets a
        // handler here.
        if (MayLeave()) {
            _overlay->Canvas()->quit->CLICKED.Add(this, [this] { _overlay->Close(); });
            _overlay->Canvas()->ESCAPE.Add(this, [this] { _overlay->Close(); });
        }
        _window = _overlay->Get<LoadingWindow>("LoadingScreen");
        Start(Run());
    }
    Task<> OnExitState() override { return _window->Close(); }

    virtual Routine Run()
    {
        // The request waits for the window to be fully open, so a quick answer can't change the
        // page halfway through.
        co_await _window->Open().Ended();
        ServerResult start = co_await Send([this] { return _account->InitServer(); });
        if (start.IsError())
            co_return _overlay->CloseDueNetworkError();

        // The order matters: a code already asked for comes before everything else, so the player
        // can still enter it. Only then does an unregistered player get the stored accounts or, if
        // there are none, the login.
        if (_storage->Data().codeRequest)
            Begin(CodeEntering());
        else if (!_account->GetAccount()->isRegistered)
            Begin(_storage->Data().HasAccounts() ? AccountSelection() : Login());
        else
            co_await LoadAccount();
    }

    Ref<LoadingWindow> _window;

    Inject<ZandorraIdService> _account{this};
    Inject<ZandorraIdLocalStorage> _storage{this};
    Inject<AccountRequests> _requests{this};

private:
    // The opening is reported only once there is a page to show, so a start that fails doesn't
    // count.
    void Begin(Overlay::Way first)
    {
        _analytics->OnOverlayOpen();
        _overlay->Transition(std::move(first));
    }

    Routine LoadAccount()
    {
        ServerResult answer = co_await Send([this] { return _requests->LoadAccount(); }, Track("open"));
        // An expired token neither opens a page nor closes the overlay here, as OnTokenExpired is
        // there for it.
        if (!answer.IsError())
            Begin(MainWindow());
        else if (!answer.IsTokenExpiredError())
            _overlay->CloseDueNetworkError();
    }
};

class ReinitState : public LoadingScreenState {
    Routine Run() override
    {
        co_await _window->Open().Ended();
        // The first try comes at once and each failure adds a wait of five seconds, without a
        // limit: three failures mean at least fifteen seconds.
        while ((co_await Send([this] { return _requests->Reinit(); })).IsError())
            co_await RealSeconds(5);
        _overlay->Close();
    }
    void OnTokenExpired() override {} // it is about to get another one

    // The answer may bring another player, and the game must learn of it when the overlay closes.
    bool MayLeave() const override { return false; }
};

}

Overlay::Way Loading()
{
    return Overlay::To<LoadingScreenState>();
}

Overlay::Way Reinit()
{
    return Overlay::To<ReinitState>();
}

void AddLoadingScreen(Views& views)
{
    views.Add<LoadingWindow>("AccountLoadingScreen", BuildLoadingWindow);
}

}
