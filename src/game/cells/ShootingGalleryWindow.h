#pragma once

#include "game/board/ThrowBet.h"
#include "shared/board/cells/ShootingGalleryCell.h"
#include "ui/windows/WindowData.h"

namespace Game {

// A shooting gallery as the rules have played it: whatever target the player hits, the next result is shown.
// The window only shows them; others credit what they bring.
struct ShootingGalleryWindowData : GameWindowData<"ShootingGalleryWindow"> {
    int32_t InitialBullets = 0;
    float MoveSpeed = 1;
    List<String> Icons;                         // what the targets show
    List<Board::ShootingGalleryResult> Results; // multiplied already
    ThrowBet Bet;
    bool DoTargetsStandStill = false; // while somebody explains them
};
void AddShootingGalleryWindow(ModuleManager& modules);

}
