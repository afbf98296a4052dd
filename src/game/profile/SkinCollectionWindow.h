#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Lets the player choose a token.
struct SkinCollectionWindowData : WindowData<"SkinCollectionWindow"> {};
void AddSkinCollectionWindow(ModuleManager& modules);

}
