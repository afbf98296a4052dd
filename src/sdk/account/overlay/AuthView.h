#pragma once

#include "sdk/overlay/ActionText.h"
#include "sdk/overlay/ButtonView.h"

namespace ZandorraSDK {

class AuthButtonView : public ButtonView {
public:
    std::string serviceType;
};

// The buttons for signing in with other services.
class AuthView : public Component {
public:
    Event<const std::string&> CHOSEN; // the service's type

    SLOTS(AuthButtonView, buttons);
    SLOT(ActionText, privacyPolicy); // its words call one action

    // Shows the buttons in this order. Types that have no button are left out.
    void Show(const std::vector<std::string>& serviceTypes);
    // None for a type that has no button.
    Ref<AuthButtonView> Find(std::string_view serviceType) const;

    void OnCreate() override;
};

void BuildAuthView(Build& b);

}
