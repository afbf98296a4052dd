#pragma once

#include "ui/windows/WindowData.h"

namespace Game {
class ModuleManager;
}

namespace Preview {

// A question with two answers.
struct AskData : WindowData<WindowId::ConfirmationPopup> {
    AskData() = default;
    AskData(std::string picture, std::string title, std::string message)
        : Picture(std::move(picture)),
          Title(std::move(title)),
          Message(std::move(message))
    {}

    std::string Picture, Title, Message;
    std::string No = "LATER", Yes = "OK";
    bool IsYes = false; // what the player said
};
void AddAskPopup(ModuleManager& modules);

}
