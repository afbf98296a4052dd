#pragma once

#include "ui/windows/WindowData.h"

namespace Preview {

// A question with two answers.
struct AskData : WindowData<WindowId::ConfirmationPopup> {
    std::string Picture, Title, Message;
    std::string No = "LATER", Yes = "OK";
    bool IsYes = false; // what the player said
};
void AddAskPopup(ModuleManager& modules);

}
