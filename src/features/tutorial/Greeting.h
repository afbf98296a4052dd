#pragma once

#include "features/tutorial/Tutorial.h"

namespace Game {

class BoardView;
class GameBoardManager;
class GameCameraManager;
class GameCityManager;
class InventoryManager;
class LobbyView;
class PreloaderManager;

// The first minute of a new player, who builds the first house and throws the dice. Until then everything
// else is hidden.
class Greeting : public Tutorial {
protected:
    virtual Task<> MeetCity();
    virtual Task<> MeetBoard();
    void ShowLegalPages();
    bool CanBuild(int32_t house) const;

private:
    Routine Run() override;
    Task<> Greet();
    Task<> BuildHouse();
    Task<> LeaveCity();
    Task<> Appear();
    Task<> Throw();
    void ClearBoard();
    void Dispose() override;

    Inject<PreloaderManager> _preloader{this};

protected:
    Inject<BoardView> _boardView{this};
    Inject<GameBoardManager> _board{this};
    Inject<GameCameraManager> _camera{this};
    Inject<GameCityManager> _city{this};
    Inject<InventoryManager> _inventory{this};
    Inject<LobbyView> _lobby{this};
};

}
