#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The way through the event, with all that it pays.
struct CheckpointsEventWindowData : WindowData<WindowId::CheckpointsEventWindow> {};
void AddCheckpointsEventWindow(ModuleManager& modules);

}
