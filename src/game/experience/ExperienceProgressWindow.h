#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The way to the next level, and the medals for all that the player has reached.
struct ExperienceProgressWindowData : WindowData<WindowId::ExperienceProgressWindow> {};
void AddExperienceProgressWindow(ModuleManager& modules);

}
