#pragma once

#include "engine/assets/Build.h"
#include "sdk/overlay/Window.h"

namespace ZandorraSDK {

// A question over the window that is open.
class Popup : public Window {
public:
    static constexpr WindowType type = WindowType::Service;

    SLOT(Text, title);
    SLOT(Text, message);
    OPTIONAL(Button, no);
    SLOT(Button, yes);

    // Opens it and answers what the player says, the same to all who ask meanwhile. Whoever waits when it is
    // closed by force is called off.
    Task<bool> Ask();

    void OnCreate() override;
    void OnDisable() override;
    void OnEscape() override;

private:
    void Answer(bool isYes);

    std::optional<Completion<bool>> _answer; // while somebody waits for it
};

void BuildPopup(Build& b, const std::string& picture, std::string_view title, std::string_view message,
    const Build::Children& answers);

}
