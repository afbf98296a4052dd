#pragma once

#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/Shields.h"

namespace Game {

class GameBoardManager;
class GameShieldsManager;
class LobbyView;

// Shields fly to their counter, and dice come back for those that the player can't hold.
class ShieldCollectOutputSubAction : public GameBoardSubAction<Board::ShieldCollectOutput> {
    Routine Process() override;

    Inject<GameBoardManager> _board{this};
    Inject<GameShieldsManager> _shields{this};
    Inject<LobbyView> _lobby{this};
};

}
