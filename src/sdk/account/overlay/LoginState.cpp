/*
 * Picks the login page by the number of services and runs the sign-in with a service for the pages
 * derived from LoginState. SignIn first gets a token from the service and then sends it to the
 * server. A switched account leads to the main window; a service that is not linked is passed to
 * the derived page through OnServiceNotLinked.
 */
#include "sdk/account/overlay/LoginState.h"

#include "engine/platform/App.h"
#include "sdk/account/AccountRequests.h"
#include "sdk/account/SocialLogins.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/settings/ZandorraSettings.h"

namespace ZandorraSDK {

Overlay::Way Login()
{
    // Login services that can't be offered now count too, or the page would change from one opening to the
    // next.
    return [](Injector& injector) {
        int32_t count = injector.Get<SocialLogins>()->Count();
        return (ZandorraIdOverlay::ShouldLoginScreenBeSplitted(count) ? EmailOrFacebook() : LoginWithEmail())(
            injector);
    };
}

void LoginState::OfferServices(const Ref<AuthView>& view)
{
    view->Show(_logins->GetSupportedLoginServices());
    view->privacyPolicy->actions = {[this] { App::OpenUrl(_settings->PrivacyPolicyUrl); }};
    // The type serves twice: it names the service and finds the button that was touched, which
    // SignIn marks as busy.
    view->CHOSEN.Add(this, [this, view](const std::string& type) { Start(SignIn(type, view->Find(type))); });
}

Routine LoginState::SignIn(std::string serviceType, Ref<ButtonView> button)
{
    _analytics->OnConnectWindowAction(serviceType);
    SwitchResponse answer;
    {
        // The inner block ends the busy state before the page changes or the derived page reacts.
        // If the service gives no token, nothing is sent and answer keeps its initial values.
        Busy busy(*this, button);
        SocialTokenResponse login = co_await _logins->GetLinkToken(serviceType);
        _analytics->Track(login, "auth", serviceType);
        if (login.IsSuccess())
            answer = co_await Send(
                [&] { return _requests->SignIn(serviceType, login.token); }, Track("auth", serviceType));
        if (answer.IsError())
            _requests->GiveUpLogin();
    }
    _analytics->OnSignInCompleted(serviceType, answer.isSwitched);
    if (answer.isSwitched) {
        _overlay->Transition(MainWindow());
    } else if (!answer.linkToken.value.empty()) {
        _analytics->OnError("auth", ErrorEventType::ServiceNotLinkedToAnyAccount, serviceType);
        OnServiceNotLinked(answer.linkToken);
    }
}

}
