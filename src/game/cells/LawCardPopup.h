#pragma once

#include "game/board/ThrowBet.h"
#include "shared/board/CellDto.h"
#include "ui/windows/WindowData.h"

namespace Game {

// The card that was drawn on a law cell.
struct LawCardPopupData : GameWindowData<"LawCardPopup"> {
    Board::LawType Type = Board::LawType::Reward;
    Board::LawItemCellInfoDto Info;
    ItemDefinitionList Items; // what it brings or costs, multiplied already
    ThrowBet Bet;
};
void AddLawCardPopup(ModuleManager& modules);

}
