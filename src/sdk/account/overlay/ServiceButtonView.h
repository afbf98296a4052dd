#pragma once

#include "sdk/overlay/ButtonView.h"
#include "sdk/overlay/TruncatedText.h"

namespace ZandorraSDK {

// A service that the account can be linked to. Parting from it takes a second touch.
class ServiceButtonView : public Component {
public:
    SLOT(Text, service);
    SLOT(TruncatedText, userName);
    SLOT(ButtonView, link);
    SLOT(Button, part);
    SLOT(ButtonView, unlink); // asks to be sure, beside a way back
    SLOT(Button, keep);

    // Shows the service as linked to this user, or as one to link where there is none.
    void Show(std::string_view serviceType, const std::optional<std::string>& user);

    void OnCreate() override;

private:
    void AskToUnlink(bool isAsking);
};

void BuildServiceButtonView(Build& b);

}
