#pragma once

#include "framework/actions/Flow.h"
#include "shared/GameActionType.h"

namespace Game {

class GameUIManager;
class WindowsQueueManager;

// Leads the player to the place where such an action is possible, as soon as the board waits.
class GoToGameActionTypeAction : public Flow {
public:
    explicit GoToGameActionTypeAction(GameActionType type) : _type(type) {}

private:
    Routine Run() override;

    GameActionType _type;

    Inject<GameUIManager> _ui{this};
    Inject<WindowsQueueManager> _queue{this};
};

}
