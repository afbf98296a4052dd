#pragma once

#include "game/board/GameStateManager.h"

namespace Game {

// A state of the board. It lasts until the next state begins, even if `Run` ends earlier.
class GameActionState : public StateAction {
protected:
    virtual Routine Run() = 0;

    Inject<GameStateManager> _states{this};

private:
    friend class GameStateManager;

    bool Do() final
    {
        _states->_running = this;
        Start(Run());
        return false;
    }
};

}
