#pragma once

#include "engine/scene/SceneObject.h"
#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/Stars.h"

namespace Game {

class BoardView;
class BusinessCellView;
class GameBoardManager;
class GameStateManager;
class LobbyView;

// A star comes from the city. The next ones follow before it has arrived.
class StarLevelChangedOutputSubAction : public GameBoardSubAction<Board::StarLevelChangedOutput> {
    Routine Process() override;

    Inject<GameBoardManager> _board{this};
    Inject<LobbyView> _lobby{this};
};

// The large stars of a group gather in the middle of the screen.
class StarsCollectOutputSubAction : public GameBoardSubAction<Board::StarsCollectOutput> {
    Routine Process() override;
    void TakeStar(BusinessCellView& cell, const Vec3& centre);
    void Dispose() override;

    std::vector<Ref<SceneObject>> _stars;

    Inject<BoardView> _boardView{this};
    Inject<GameBoardManager> _board{this};
    Inject<GameStateManager> _states{this};
};

}
