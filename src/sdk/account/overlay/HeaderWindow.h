#pragma once

#include "sdk/overlay/HeaderBar.h"
#include "sdk/overlay/TruncatedText.h"

namespace ZandorraSDK {

// Tells whose account it is.
class HeaderWindow : public HeaderBar {
public:
    SLOT(Text, title);
    SLOT(Text, uid); // takes the title's place when that is touched
    SLOT(TruncatedText, email);

    void ShowEmail(std::string_view address); // a guest has none
    void ShowUid(int64_t number);
    void HideUid();
    void ToggleUid();
};

void BuildHeader(Build& b, HeaderWindow& view);

}
