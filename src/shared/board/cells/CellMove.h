#pragma once

#include "shared/board/BoardGame.h"
#include "shared/board/TurnOutputs.h"

namespace Shared::Board {

// The token enters a cell.
struct CellMove {
    int32_t Cell;
    int32_t Multiplier; // dice that the throw costs
    bool IsStand;       // the move ends here
    Board::PlayStrategyType PlayStrategyType;
};

}
