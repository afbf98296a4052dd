#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Let the player change the picture and the name that others see.
struct ChangeAvatarPopupData : WindowData<"ChangeAvatarPopup"> {};
struct ChangePlayerNamePopupData : WindowData<"ChangePlayerNamePopup"> {};
void AddProfilePopups(ModuleManager& modules);

}
