/*
 * Offers the sign-in services and e-mail as equal ways to begin, on a page of its own. LoginState
 * runs the sign-in with a service, while the state here decides where each outcome leads. Both the
 * e-mail button and a service without a linked account go on to LoginWithEmail.
 */
#include "engine/assets/Views.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/LoginState.h"
#include "sdk/overlay/Pages.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class EmailOrFacebookWindow : public Window {
public:
    SLOT(AuthView, auth);
    SLOT(Button, email);
    SLOT(DeleteAccountView, deletion);
};

class EmailOrFacebookState : public LoginState {
    void OnEnterState() override
    {
        auto window = OpenPage<EmailOrFacebookWindow>("EmailOfFbConnection");
        HideEmail();
        OfferServices(window->auth);
        OfferDeletion(window->deletion);
        // Without stored accounts the selection would have nothing to show, so no way back is set.
        if (_storage->Data().HasAccounts())
            SetWayBack([this] { _overlay->Transition(AccountSelection()); });
        window->email->CLICKED.Add(this, [this] {
            _analytics->OnConnectWindowAction("email");
            _overlay->Transition(LoginWithEmail());
        });
    }

    void OnServiceNotLinked(AuthLinkToken linkToken) override
    {
        // The address starts empty, but the token goes along, so that the next page can send it
        // together with the address the player enters.
        _overlay->Transition(LoginWithEmail({}, std::move(linkToken)));
    }
};

void BuildEmailOrFacebook(Build& b)
{
    auto words = [&] {
        b.Text("hint", Size(760, 120), Theme::textSize, "#EmailOrFacebookWindow.Description");
    };
    AskPage(b, "account_safe", "#EmailOrFacebookWindow.Title", words, [&] {
        b.Column("auth", {}, [&] { BuildAuthView(b); });
        MainButton(b, "email", "#EmailOrFacebookWindow.Email");
        b.Box("deletion", Size(820, 160), [&] { BuildDeleteAccountView(b); });
    });
}

}

Overlay::Way EmailOrFacebook()
{
    return Overlay::To<EmailOrFacebookState>();
}

void AddEmailOrFacebook(Views& views)
{
    views.Add<EmailOrFacebookWindow>("AccountEmailOfFbConnection", BuildEmailOrFacebook);
}

}
