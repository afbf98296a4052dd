#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The way to the next level, and a medal for each skill of the player.
struct ExperienceProgressWindowData : WindowData<"ExperienceProgressWindow"> {};
void AddExperienceProgressWindow(ModuleManager& modules);

}
