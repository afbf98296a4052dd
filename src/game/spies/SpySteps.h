/*
 * Declares the playback step for a SpyHuntCollectOutput. Its Process runs the tooltip, the new
 * spies and the flight of the caught one in turn, using the managers injected here.
 */
#pragma once

#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/SpyHunts.h"

namespace Game {

class GameBoardManager;
class GameOpponentsManager;
class GamePlayManager;
class GameSpyHuntManager;
class GameStateManager;

// Shows which player has spied, and lets the spy fly off.
class SpyHuntCollectOutputSubAction : public GameBoardSubAction<Board::SpyHuntCollectOutput> {
    Routine Process() override;

    Inject<GameBoardManager> _board{this};
    Inject<GameOpponentsManager> _opponents{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSpyHuntManager> _spies{this};
    Inject<GameStateManager> _states{this};
};

}
