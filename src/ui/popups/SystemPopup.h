#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Says what keeps the game from going on. It lies above all windows, and only its button takes it away.
struct SystemPopupData : GameWindowData<"SystemPopup"> {
    std::string Picture = "system_banner_no_connection";
    std::string TitleText, DescriptionText, ConfirmText;
    std::function<void()> ConfirmAction; // in place of closing it

    // Asked each second. As long as the last one has something to say, such as the time that is left, there
    // is no button.
    std::function<std::string()> TitleTextGetter, DescriptionTextGetter, ConfirmTextGetter, TimerTextGetter;
};
void AddSystemPopup(ModuleManager& modules);

}
