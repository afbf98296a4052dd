#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Let the player change the picture and the name that others see.
struct ChangeAvatarPopupData : WindowData<WindowId::ChangeAvatarPopup> {};
struct ChangePlayerNamePopupData : WindowData<WindowId::ChangePlayerNamePopup> {};
void AddProfilePopups(ModuleManager& modules);

}
