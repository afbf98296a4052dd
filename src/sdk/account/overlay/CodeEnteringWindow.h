#pragma once

#include "sdk/account/overlay/CodeInputField.h"
#include "sdk/overlay/ButtonView.h"
#include "sdk/overlay/Window.h"

namespace ZandorraSDK {

// Takes the code from an e-mail, for signing in or for deleting the account.
class CodeEnteringWindow : public Window {
public:
    SLOT(Text, email);
    SLOT(CodeInputField, code);
    SLOT(ButtonView, submit); // locked until there are six digits
    SLOT(ButtonWithCooldown, resend);

    // Empties it for another code.
    void Begin(std::string_view address, uint32_t cooldown);
    // The seconds until the player may ask for a new code; 0: the usual time.
    void SetCodeResendCooldown(uint32_t seconds);

    void OnCreate() override;
};

void BuildCodeEntering(Build& b, std::string_view title, std::string_view submit);

}
