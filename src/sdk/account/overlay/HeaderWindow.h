#pragma once

#include "sdk/overlay/TruncatedText.h"
#include "sdk/overlay/Window.h"

namespace Engine {
class Build;
class Button;
}

namespace ZandorraSDK {

// Stands above all pages and tells whose account it is.
class HeaderWindow : public Window {
public:
    static constexpr WindowType type = WindowType::Header;

    SLOT(Button, back);
    SLOT(Text, title);
    SLOT(Text, uid); // takes the title's place when that is touched
    SLOT(TruncatedText, email);

    void ShowEmail(std::string_view address); // a guest has none
    void ShowUid(int64_t number);
    void HideUid();
    void ToggleUid();

    // It stays in sight.
    void EnableBack(bool isEnabled);
};

void BuildHeader(Build& b, HeaderWindow& view);

}
