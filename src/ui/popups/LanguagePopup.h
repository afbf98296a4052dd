#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Lets the player choose the language of the game, which then starts anew.
struct LanguagePopupData : WindowData<"LanguagePopup"> {};
void AddLanguagePopup(ModuleManager& modules);

}
