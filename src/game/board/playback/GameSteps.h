#pragma once

#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/cells/DarkScamCell.h"
#include "shared/board/cells/PoliceCell.h"

namespace Game {

class GameBoardManager;
class GameCameraManager;
class GameMultiplierManager;
class GameStateManager;
class IOpponents;
class LobbyView;
class WindowsManager;

// The games of the cells. They show what the rules have decided, and credit nothing: the items come next.

class DarkScamBankHeistOutputSubAction : public GameBoardSubAction<Board::DarkScamBankHeistOutput> {
    Routine Process(const Board::DarkScamBankHeistOutput& output) override;

    Inject<GameBoardManager> _board{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GameStateManager> _states{this};
    Inject<IOpponents> _opponents{this};
    Inject<WindowsManager> _windows{this};
};

// Seen from near, since the dice are thrown on the board.
class PoliceOutputSubAction : public GameBoardSubAction<Board::PoliceOutput> {
    Routine Process(const Board::PoliceOutput& output) override;
    void Dispose() override;

    Inject<GameCameraManager> _camera{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<LobbyView> _lobby{this};
    Inject<WindowsManager> _windows{this};
};

}
