#include "engine/assets/Views.h"
#include "sdk/account/overlay/AccountPage.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/LoginState.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class EmailOrFacebookWindow : public Window {
public:
    SLOT(AuthView, auth);
    SLOT(Button, email);
};

class EmailOrFacebookState : public LoginState {
    void OnEnterState() override
    {
        auto window = OpenPage<EmailOrFacebookWindow>("EmailOfFbConnection");
        OfferServices(window->auth);
        window->email->CLICKED.Add(this, [this] {
            _analytics->OnConnectWindowAction("email");
            _overlay->Transition(LoginWithEmail());
        });
    }

    void OnServiceNotLinked(AuthLinkToken linkToken) override
    {
        _overlay->Transition(LoginWithEmail({}, std::move(linkToken)));
    }
};

void BuildEmailOrFacebook(Build& b)
{
    AccountPage(b, "account_registered", "#EmailOrFacebookWindow.Title", [&] {
        b.Text("hint", Size(900, 120), Theme::textSize, "#EmailOrFacebookWindow.Description");
        b.Column("auth", {}, [&] { BuildAuthView(b); });
        MainButton(b, "email", "#EmailOrFacebookWindow.Email");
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
