#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// All checkpoints of the event, with their rewards.
struct CheckpointsEventWindowData : WindowData<"CheckpointsEventWindow"> {};
void AddCheckpointsEventWindow(ModuleManager& modules);

}
