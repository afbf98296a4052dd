#pragma once

#include "sdk/account/ZandorraIdLocalStorage.h"
#include "sdk/account/overlay/AuthView.h"
#include "sdk/account/overlay/DeleteAccountView.h"
#include "sdk/account/overlay/PageState.h"

namespace ZandorraSDK {

class AccountRequests;
class SocialLogins;

// A page on which the player can sign in with other services.
class LoginState : public PageState {
protected:
    void OfferServices(const Ref<AuthView>& view);
    // The service knows the player, but no account is linked to it: an e-mail address will tell which one.
    virtual void OnServiceNotLinked(AuthLinkToken linkToken) = 0;

    Inject<SocialLogins> _logins{this};
    Inject<AccountRequests> _requests{this};
    Inject<ZandorraIdLocalStorage> _storage{this};

private:
    Routine SignIn(std::string serviceType, Ref<ButtonView> button);
};

}
