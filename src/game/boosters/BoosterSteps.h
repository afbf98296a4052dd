#pragma once

#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/EngineBoosters.h"

namespace Game {

class FreeThrowsManager;
class GameBoardManager;
class LobbyView;
class TimeManager;

// The player has stepped on a golden die. It flies to the button, and throws are free from then on.
class BoosterObjectUnlimitedDicesCollectSubAction
    : public GameBoardSubAction<Board::BoosterObjectUnlimitedDicesCollectOutput> {
    void Prepare() override;
    Routine Process() override;

    Inject<FreeThrowsManager> _freeThrows{this};
    Inject<GameBoardManager> _board{this};
    Inject<LobbyView> _lobby{this};
    Inject<TimeManager> _times{this};
};

}
