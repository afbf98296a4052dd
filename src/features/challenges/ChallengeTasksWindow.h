#pragma once

#include "base/String.h"
#include "ui/windows/WindowData.h"

namespace Game {

// The tasks of a challenge. Each brings a stick of dynamite, and together they open a safe.
struct ChallengeTasksWindowData : WindowData<"ChallengeTasksWindow"> {
    String EventKey;
};
void AddChallengeTasksWindow(ModuleManager& modules);

}
