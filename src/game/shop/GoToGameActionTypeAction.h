#pragma once

#include "framework/actions/Flow.h"
#include "shared/GameActionType.h"

namespace Game {

class GameStateManager;
class GameUIManager;
class WindowsManager;

// Brings the player to where he can do that, as soon as the board waits for him.
class GoToGameActionTypeAction : public Flow {
public:
    explicit GoToGameActionTypeAction(GameActionType type) : _type(type) {}

private:
    Routine Run() override;

    GameActionType _type;

    Inject<GameStateManager> _states{this};
    Inject<GameUIManager> _ui{this};
    Inject<WindowsManager> _windows{this};
};

}
