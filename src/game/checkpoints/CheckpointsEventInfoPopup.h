#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Explains how the player wins points.
struct CheckpointsEventInfoPopupData : WindowData<"CheckpointsEventInfoPopup"> {};
void AddCheckpointsEventInfoPopup(ModuleManager& modules);

}
