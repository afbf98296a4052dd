#pragma once

#include "engine/scene/SceneObject.h"
#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/Stars.h"

namespace Game {

class BoardView;
class BusinessCellView;
class GameBoardManager;
class GameItemsManager;
class GameStateManager;
class LobbyView;
class WindowsManager;

// A star comes from the city. The next star starts before this one has arrived.
class StarLevelChangedOutputSubAction : public GameBoardSubAction<Board::StarLevelChangedOutput> {
    Routine Process() override;

    Inject<GameBoardManager> _board{this};
    Inject<LobbyView> _lobby{this};
};

// The large stars of a group gather in the middle of the screen and turn into a wheel.
class StarsCollectOutputSubAction : public GameBoardSubAction<Board::StarsCollectOutput> {
    void Prepare() override;
    Routine Process() override;
    bool AreAllThere() const;
    void TakeStar(BusinessCellView& cell, const Vec3& centre);
    void Dispose() override;

    std::vector<Ref<SceneObject>> _stars;

    Inject<BoardView> _boardView{this};
    Inject<GameBoardManager> _board{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameStateManager> _states{this};
    Inject<LobbyView> _lobby{this};
    Inject<WindowsManager> _windows{this};
};

}
