#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The tokens among which the player may choose.
struct SkinCollectionWindowData : WindowData<WindowId::SkinCollectionWindow> {};
void AddSkinCollectionWindow(ModuleManager& modules);

}
