#pragma once

#include "sdk/overlay/ButtonView.h"
#include "sdk/overlay/TruncatedText.h"

namespace ZandorraSDK {

// One of the accounts that were used on this device.
class AccountView : public Component {
public:
    SLOT(TruncatedText, email);
    SLOT(ButtonView, select);
    SLOT(Button, remove);
};

void BuildAccountView(Build& b);

}
