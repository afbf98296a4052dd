#pragma once

#include "game/board/ThrowBet.h"
#include "shared/board/cells/ShootingGalleryCell.h"
#include "ui/windows/WindowData.h"

namespace Game {

// A shooting gallery as the rules have played it: whatever target is hit, the next result is shown. Others
// credit what they bring.
struct ShootingGalleryWindowData : GameWindowData<WindowId::ShootingGalleryWindow> {
    int32_t InitialBullets = 0;
    float MoveSpeed = 1;
    List<String> Icons;                         // what the targets show
    List<Board::ShootingGalleryResult> Results; // multiplied already
    ThrowBet Bet;
};
void AddShootingGalleryWindow(ModuleManager& modules);

}
