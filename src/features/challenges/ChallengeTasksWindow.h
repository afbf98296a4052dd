#pragma once

#include "base/String.h"
#include "ui/windows/WindowData.h"

namespace Game {

// A safe that needs some dynamite. Each task brings a stick.
struct ChallengeTasksWindowData : WindowData<WindowId::ChallengeTasksWindow> {
    String EventKey;
};
void AddChallengeTasksWindow(ModuleManager& modules);

}
