/*
 * Declares playback steps for the outputs of cells, each bound to its output type by the template
 * argument of GameBoardSubAction. A step overrides Process to show its output. Two also override
 * Dispose, to undo what Process may leave in place, and the community chest overrides Prepare to
 * register its payout beforehand. Managers come in by injection, so forward declarations are
 * enough here.
 */
#pragma once

#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/cells/CasinoCell.h"
#include "shared/board/cells/DarkScamCell.h"
#include "shared/board/cells/LawCell.h"
#include "shared/board/cells/PayingCells.h"
#include "shared/board/cells/PoliceCell.h"
#include "shared/board/cells/ShootingGalleryCell.h"

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

class GameBoardManager;
class GameCameraManager;
class GameItemsManager;
class GameMultiplierManager;
class GameOpponentsManager;
class GameStateManager;
class LobbyView;
class PlayerInfoManager;
class TransitionManager;
class WindowsManager;

// The games of the cells. They show what the rules have decided, and credit nothing: that is the job of the
// payout steps, which follow.

class CasinoOutputSubAction : public GameBoardSubAction<Board::CasinoOutput> {
    Routine Process() override;

    Inject<GameBoardManager> _board{this};
    Inject<GameCameraManager> _camera{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<UILayers> _layers{this};
};

// Covers the board with a transition before and after the window, then fetches an opponent anew
// and gives the game state its interlude.
class DarkScamBankHeistOutputSubAction : public GameBoardSubAction<Board::DarkScamBankHeistOutput> {
    Routine Process() override;
    void Dispose() override;

    Inject<GameBoardManager> _board{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GameStateManager> _states{this};
    Inject<GameOpponentsManager> _opponents{this};
    Inject<PlayerInfoManager> _players{this};
    Inject<TransitionManager> _transition{this};
    Inject<WindowsManager> _windows{this};
};

class LawOutputSubAction : public GameBoardSubAction<Board::LawOutput> {
    Routine Process() override;

    Inject<GameItemsManager> _items{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<WindowsManager> _windows{this};
};

// Brings the camera near, because the die is thrown on the board.
class PoliceOutputSubAction : public GameBoardSubAction<Board::PoliceOutput> {
    Routine Process() override;
    // Shows the lobby again, which Process hides.
    void Dispose() override;

    Inject<GameCameraManager> _camera{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<LobbyView> _lobby{this};
    Inject<WindowsManager> _windows{this};
};

class ShootingGalleryOutputSubAction : public GameBoardSubAction<Board::ShootingGalleryOutput> {
    Routine Process() override;

    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GameStateManager> _states{this};
    Inject<WindowsManager> _windows{this};
};

// No game: it only brings the dice counter of a police cell up to date, and takes no time.
class PoliceStateChangedOutputSubAction : public GameBoardSubAction<Board::PoliceStateChangedOutput> {
    Routine Process() override;

    Inject<GameBoardManager> _board{this};
};

// Pays out by itself, unlike the games above: Prepare records what is owed and Process pays it.
class CommunityChestOutputSubAction : public GameBoardSubAction<Board::CommunityChestOutput> {
    void Prepare() override;
    Routine Process() override;

    Inject<GameBoardManager> _board{this};
};

}
