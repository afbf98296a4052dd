/*
 * Takes the code that confirms a deletion and sends it with the id of the request it belongs to.
 * Success leads to the settings, an expired code back to the previous page, and other errors keep
 * the window open. Asking for another code uses the same id, so _codeId stays as it was given.
 */
#include "engine/assets/Views.h"
#include "sdk/account/AccountRequests.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/CodeEnteringWindow.h"
#include "sdk/account/overlay/PageState.h"

namespace ZandorraSDK {

namespace {

// The code proves that it is the owner who wants the account deleted.
class DeleteAccountCodeEnteringWindowState : public PageState {
public:
    DeleteAccountCodeEnteringWindowState(int32_t codeId, Overlay::Way previous)
        : _codeId(codeId),
          _previous(std::move(previous))
    {}

private:
    void OnEnterState() override
    {
        _window = OpenPage<CodeEnteringWindow>("DeleteAccountCode");
        _window->Begin(_account->GetAccount()->email, 0);
        _window->submit->CLICKED.Add(this, [this] { Start(Submit()); });
        _window->resend->CLICKED.Add(this, [this] { Start(Resend()); });
        SetWayBack([this] { _overlay->Transition(_previous); });
    }

    Routine Submit()
    {
        Busy busy(*this, _window->submit);
        // GetCode needs a complete code; the lock on submit sees to that, as this routine starts
        // only from its click.
        auto answer = co_await Send(
            [this] { return _requests->ConfirmDeleteAccount(_codeId, _window->code->GetCode()); },
            Track("submitDeleteAccountCode"));
        if (!answer.IsError()) {
            _analytics->OnDeleteAccountCodeEvent(answer.data.isFullDelete.value_or(false));
            _overlay->Transition(Settings());
        } else if (answer.IsCodeExpiredError()) {
            // This id is of no more use, so the player goes back to where a new request can be
            // made.
            _overlay->Transition(_previous);
        } else {
            // The refused code is still complete, so this selects it all and the next digit begins
            // a new one.
            _window->code->TakeDigits();
        }
    }

    Routine Resend()
    {
        Busy busy(*this, _window->resend);
        ServerResult answer = co_await Send(
            [this] { return _server->ResendCode(std::to_string(_codeId)); }, Track("resendCode"));
        // Expiry is checked first because it ends this page. A request that came too early starts
        // the wait again just like a success, while other errors start no wait.
        if (answer.IsCodeExpiredError())
            _overlay->Transition(_previous);
        else if (!answer.IsError() || answer.IsTooEarlyResendError())
            _window->SetCodeResendCooldown(0);
    }

    int32_t _codeId;
    Overlay::Way _previous;
    Ref<CodeEnteringWindow> _window;

    Inject<AccountRequests> _requests{this};
    Inject<ZandorraIdServer> _server{this};
};

}

Overlay::Way DeleteAccountCode(int32_t codeId, Overlay::Way previous)
{
    return Overlay::To<DeleteAccountCodeEnteringWindowState>(codeId, std::move(previous));
}

void AddDeleteAccountCode(Views& views)
{
    // The window class is not bound to deletion; only the title and the words on the button make
    // it so here.
    views.Add<CodeEnteringWindow>("AccountDeleteAccountCode", [](Build& b) {
        BuildCodeEntering(b, "#CodeEnteringWindow.DeleteAccountEnterCode", "#DeleteAccountWindow.Button");
    });
}

}
