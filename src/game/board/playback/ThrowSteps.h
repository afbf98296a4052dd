/*
 * Declares the steps for the dice and the token, which only supply Process: the base class logs
 * and runs it, and neither overrides Prepare, so they register no payouts.
 */
#pragma once

#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/TurnOutputs.h"

namespace Game {

class BoardView;
class GameBoardManager;
class PlayerModel;

class CubesOutputSubAction : public GameBoardSubAction<Board::CubesOutput> {
    Routine Process() override;

    Inject<GameBoardManager> _board{this};
    Inject<PlayerModel> _player{this};
};

// The token's way to a cell where something happens.
class MoveOutputSubAction : public GameBoardSubAction<Board::MoveOutput> {
    Routine Process() override;

    Inject<BoardView> _boardView{this};
    Inject<GameBoardManager> _board{this};
};

}
