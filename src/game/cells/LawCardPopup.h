#pragma once

#include "shared/board/CellDto.h"
#include "ui/windows/WindowData.h"

namespace Game {

// The card that was drawn on a law cell.
struct LawCardPopupData : GameWindowData<WindowId::LawCardPopup> {
    Board::LawType Type = Board::LawType::Reward;
    Board::LawItemCellInfoDto Info;
    ItemDefinitionList Items; // what it brings or costs, multiplied already
    int32_t Multiplier = 1;   // of the throw
    bool IsMaxMultiplier = false;
};
void AddLawCardPopup(ModuleManager& modules);

}
