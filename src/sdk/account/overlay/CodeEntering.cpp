/*
 * Lets the player enter the code that was sent by e-mail, or ask for it again. The state needs a
 * remembered code request in the storage; it copies it on entering and works with the copy from
 * then on. The window keeps the submit button locked until the code is complete and counts down
 * until another resend is possible. A code that is accepted leads to SuccessfulConnection, while
 * an expired one, like going back, forgets the request and returns to the e-mail page.
 */
#include "engine/assets/Views.h"
#include "sdk/account/AccountRequests.h"
#include "sdk/account/ZandorraIdLocalStorage.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/CodeEnteringWindow.h"
#include "sdk/account/overlay/PageState.h"
#include "sdk/overlay/Pages.h"

namespace ZandorraSDK {

using namespace Placement;

void CodeEnteringWindow::OnCreate()
{
    code->CHANGED.Add(this, [this](const std::string&) { submit->SetInteractable(code->IsCodeValid()); });
    // Goes through the button, so finishing the input runs the same handler as a tap.
    code->SUBMITTED.Add(this, [this](const std::string&) { submit->Click(); });
}

void CodeEnteringWindow::Begin(std::string_view address, uint32_t cooldown)
{
    email->SetText(address);
    code->SetText("");
    // Locked here as well, so the lock does not depend on whether setting an empty text raises
    // CHANGED.
    submit->SetInteractable(false);
    SetCodeResendCooldown(cooldown);
}

void CodeEnteringWindow::SetCodeResendCooldown(uint32_t seconds)
{
    // Used when no time is given: 0 starts at 1:00, while 30 starts at 0:30.
    constexpr uint32_t usual = 60;
    resend->SetCooldown(seconds ? seconds : usual);
}

// The title and the caption of the submit button are parameters, so the same layout can serve
// another window that asks for a code.
void BuildCodeEntering(Build& b, std::string_view title, std::string_view submit)
{
    auto words = [&] {
        b.Text("hint", Size(760, 50), Theme::textSize, "#CodeEnteringWindow.Description");
        b.Caption("email", Size(760, 60), Theme::textSize);
    };
    AskPage(b, "account_mail", title, words, [&] {
        b.Box("code", Size(820, 160), [&] { BuildCodeBoxes(b); });
        MainButton(b, "submit", submit);
        b.Button("resend", Size(700, 110), {.color = Colors::white.WithAlpha(0)},
            [&] { BuildCooldownCaption(b, "#CodeEnteringWindow.Resend"); });
    });
}

namespace {

class CodeEnteringState : public PageState {
    void OnEnterState() override
    {
        // There must be a request by now, as it is read without a check. The copy matters, too:
        // ReturnToEmail deletes the stored one and still needs its address and link.
        _request = *_storage->Data().codeRequest;
        _window = OpenPage<CodeEnteringWindow>("CodeEntering");
        HideEmail();
        _window->Begin(_request.email, _request.resendTime);
        _window->submit->CLICKED.Add(this, [this] { Start(Submit()); });
        _window->resend->CLICKED.Add(this, [this] { Start(Resend()); });
        SetWayBack([this] { ReturnToEmail(); });
    }

    Routine Submit()
    {
        Busy busy(*this, _window->submit);
        _analytics->OnConnectWindowAction("submitCode");
        // The code is read inside the request, so each new attempt sends what stands in the boxes
        // at that moment.
        SwitchResponse answer = co_await Send(
            [this] { return _requests->SubmitCode(_request.requestId, _window->code->GetCode()); },
            Track("submitCode"));
        // Comes before the branches, so that failed attempts are reported as well.
        _analytics->OnSignInCompleted("email", answer.isSwitched);
        if (answer.isSwitched) {
            _overlay->NoteSignIn();
            _overlay->Transition(SuccessfulConnection());
        } else if (answer.IsCodeExpiredError()) {
            ReturnToEmail();
        } else {
            _window->code->TakeDigits();
        }
    }

    Routine Resend()
    {
        Busy busy(*this, _window->resend);
        ServerResult answer =
            co_await Send([this] { return _server->ResendCode(_request.requestId); }, Track("resendCode"));
        // Being too early is treated like success: Send shows no error for it, and the countdown
        // simply starts again. Other errors leave the countdown as it is.
        if (answer.IsCodeExpiredError())
            ReturnToEmail();
        else if (!answer.IsError() || answer.IsTooEarlyResendError())
            _window->SetCodeResendCooldown(_request.resendTime);
    }

    void ReturnToEmail()
    {
        // Forgotten before leaving, so that the device no longer remembers a request the player
        // has given up. The address and the link token go along, which spares entering them again.
        _requests->ForgetCodeRequest();
        _overlay->Transition(LoginWithEmail(_request.email, {_request.linkType, _request.linkToken}));
    }

    Ref<CodeEnteringWindow> _window;
    SavedCodeRequest _request;

    Inject<ZandorraIdLocalStorage> _storage{this};
    Inject<ZandorraIdServer> _server{this};
    Inject<AccountRequests> _requests{this};
};

}

Overlay::Way CodeEntering()
{
    return Overlay::To<CodeEnteringState>();
}

void AddCodeEntering(Views& views)
{
    views.Add<CodeEnteringWindow>("AccountCodeEntering",
        [](Build& b) { BuildCodeEntering(b, "#CodeEnteringWindow.EnterCode", "#Common.Enter"); });
}

}
