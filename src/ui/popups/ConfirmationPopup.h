#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// A question with two answers:
//
//     auto answer = co_await _windows->Ask(ConfirmationPopupData{.TitleText = ..., .DescriptionText = ...,
//         .ConfirmText = _texts->Get("EXIT"), .CancelText = _texts->Get("CANCEL")});
//     if (answer.IsConfirmed)
//         App::Quit();
struct ConfirmationPopupData : WindowData<"ConfirmationPopup"> {
    std::string TitleText, DescriptionText, ConfirmText, CancelText;
    bool isActiveCloseBtn = false;
    bool IsConfirmed = false;
};
void AddConfirmationPopup(ModuleManager& modules);

}
