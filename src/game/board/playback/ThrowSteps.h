#pragma once

#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/TurnOutputs.h"

namespace Game {

class CubesOutputSubAction : public GameBoardSubAction<Board::CubesOutput> {
    Routine Process(const Board::CubesOutput& output) override;
};

// The token's way to a cell where something happens.
class MoveOutputSubAction : public GameBoardSubAction<Board::MoveOutput> {
    Routine Process(const Board::MoveOutput& output) override;
};

}
