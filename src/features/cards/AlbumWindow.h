#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// All sets of the player's album.
struct AlbumWindowData : WindowData<"AlbumWindow"> {};
void AddAlbumWindow(ModuleManager& modules);

}
