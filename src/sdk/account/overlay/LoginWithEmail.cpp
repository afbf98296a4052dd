/*
 * Asks for an e-mail address, submits it and goes on to entering the code. If the services needn't
 * have a page of their own, they are offered here as well. A token of a service that is not linked
 * comes in through the constructor or OnServiceNotLinked; it changes the hint and is sent along
 * with the address. Going back gives that token up.
 */
#include "base/Text.h"
#include "engine/assets/Views.h"
#include "sdk/account/AccountRequests.h"
#include "sdk/account/SocialLogins.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/LoginState.h"
#include "sdk/overlay/EmailInputField.h"
#include "sdk/overlay/Pages.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class LoginWithEmailWindow : public Window {
public:
    SLOT(Text, hint);
    SLOT(EmailInputField, address);
    SLOT(ButtonView, submit);
    SLOT(AuthView, auth);
    SLOT(DeleteAccountView, deletion);

    void OnCreate() override
    {
        address->CHANGED.Add(
            this, [this](const std::string&) { submit->SetInteractable(address->IsTextValid()); });
        // Submitting from the field goes through the button, so both ways end in the same handler.
        address->SUBMITTED.Add(this, [this](const std::string&) { submit->Click(); });
    }
};

class LoginWithEmailState : public LoginState {
public:
    LoginWithEmailState(String email, AuthLinkToken linkToken)
        : _email(std::move(email)),
          _linkToken(std::move(linkToken))
    {}

private:
    void OnEnterState() override
    {
        _window = OpenPage<LoginWithEmailWindow>("LoginWithEmail");
        HideEmail();
        _window->address->SetText(_email);
        // The lock is set here directly, so it is right even if the address handed in is empty and
        // the field reports no change.
        _window->submit->SetInteractable(_window->address->IsTextValid());
        _window->submit->CLICKED.Add(this, [this] { Start(Submit()); });
        OfferDeletion(_window->deletion);
        ShowHint();

        // The test uses Count, as Login does, so both agree on whether the services have a page of
        // their own.
        bool isSplitted = ZandorraIdOverlay::ShouldLoginScreenBeSplitted(_logins->Count());
        bool offersServices = !isSplitted && !_overlay->IsFastAuth();
        SetActive(_window->auth, offersServices);
        if (offersServices)
            OfferServices(_window->auth);
        else
            _window->address->Activate(); // there is nothing else to do here
        // In fast authentication the page stands alone, without services and without a way back.
        if (_overlay->IsFastAuth())
            return;
        // The way back mirrors the way here: from a split login to the page with the services,
        // otherwise to the stored accounts if there are some.
        if (isSplitted)
            SetWayBack([this] { ReturnTo(EmailOrFacebook()); });
        else if (_storage->Data().HasAccounts())
            SetWayBack([this] { ReturnTo(AccountSelection()); });
    }

    void OnServiceNotLinked(AuthLinkToken linkToken) override
    {
        // The token is kept for the next Submit, which sends it with the address.
        _linkToken = std::move(linkToken);
        ShowHint();
        _window->address->Activate(); // the hint asks for it
    }

    void ShowHint()
    {
        // A token with the service type facebook gives the key
        // LoginWithEmailWindow.NotLinked.facebook, so each service type needs a text of its own.
        _window->hint->SetText(_texts->GetText(
            _linkToken.value.empty() ? "LoginWithEmailWindow.Description"
                                     : "LoginWithEmailWindow.NotLinked." + _linkToken.serviceType));
    }

    Routine Submit()
    {
        Busy busy(*this, _window->submit);
        _analytics->OnConnectWindowAction("submitEmail");
        auto answer =
            co_await Send([this] { return _requests->SubmitEmail(_window->address->GetText(), _linkToken); },
                Track("auth", "email"));
        if (!answer.IsError())
            _overlay->Transition(CodeEntering());
    }

    // Takes the address as it stands in the field, not the one handed in at the start, so that
    // coming back finds what the player has typed.
    Overlay::Way Here() const override { return LoginWithEmail(_window->address->GetText(), _linkToken); }

    void ReturnTo(Overlay::Way previous)
    {
        // The sign-in with the service was only waiting to be linked, so it ends with the attempt.
        // Without a token there is nothing to end.
        if (!_linkToken.value.empty())
            _logins->SignOut(_linkToken.serviceType);
        _overlay->Transition(std::move(previous));
    }

    String _email;
    AuthLinkToken _linkToken;
    Ref<LoginWithEmailWindow> _window;

    Inject<Localization> _texts{this};
};

void BuildLoginWithEmail(Build& b)
{
    // The hint is built without words, as ShowHint chooses them by the token.
    auto words = [&] { b.Text("hint", Size(760, 120)); };
    AskPage(b, "account_mail", "#LoginWithEmailWindow.Title", words, [&] {
        b.Input("address", Size(820, 130), "#LoginWithEmailWindow.Placeholder");
        MainButton(b, "submit", "#Common.Continue");
        b.Column("auth", {}, [&] { BuildAuthView(b); });
        b.Box("deletion", Size(820, 160), [&] { BuildDeleteAccountView(b); });
    });
}

}

Overlay::Way LoginWithEmail(String email, AuthLinkToken linkToken)
{
    return Overlay::To<LoginWithEmailState>(std::move(email), std::move(linkToken));
}

void AddLoginWithEmail(Views& views)
{
    views.Add<LoginWithEmailWindow>("AccountLoginWithEmail", BuildLoginWithEmail);
}

}
