#pragma once

#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/Shields.h"

namespace Game {

class GameBoardManager;
class GameShieldsManager;
class ITutorials;
class LobbyView;

// Shields fly to their counter. For those beyond the limit the player gets dice.
class ShieldCollectOutputSubAction : public GameBoardSubAction<Board::ShieldCollectOutput> {
    Routine Process() override;

    Inject<GameBoardManager> _board{this};
    Inject<GameShieldsManager> _shields{this};
    Inject<LobbyView> _lobby{this};
    Inject<ITutorials> _tutorials{this};
};

}
