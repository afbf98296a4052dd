#pragma once

#include "shared/board/cells/CellMove.h"

// All cells by one name: finds out what kind of cell it is and leaves it to that cell's own rules.
namespace Shared::Board {

OutputList ProcessMove(BoardGame& game, const Poly<CellDto>& cell, const CellMove& move);

// What the cell would pay, for the board to show. Dark scam cells need to know which game is meant.
ItemDefinitionList GetItems(const BoardGame& game, const Poly<CellDto>& cell, int32_t multiplier,
    std::optional<DarkScamGameType> gameType);

}
