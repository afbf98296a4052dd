#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// How points are won.
struct CheckpointsEventInfoPopupData : WindowData<WindowId::CheckpointsEventInfoPopup> {};
void AddCheckpointsEventInfoPopup(ModuleManager& modules);

}
