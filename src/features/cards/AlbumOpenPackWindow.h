#pragma once

#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

// A pack shakes, bursts and shows its cards.
struct AlbumOpenPackWindowData : GameWindowData<"AlbumOpenCardsPackWindow"> {
    Item Pack; // from the player's inventory
    bool IsCheatPack = false;
};
void AddAlbumOpenPackWindow(ModuleManager& modules);

}
