#pragma once

#include "framework/actions/Flow.h"
#include "shared/GameActionType.h"

namespace Game {

class GameStateManager;
class GameUIManager;
class WindowsManager;

// Leads the player to the place where such an action is possible, as soon as the board waits.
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
