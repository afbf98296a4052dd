#pragma once

#include "game/board/states/GameActionState.h"

namespace Game {

class GameDiceProgressManager;
class GameMultiplierManager;
class GamePlayButtonManager;
class GamePlayManager;
class ITutorials;
class InputManager;
class OwedItems;
class ToastManager;

class GameLoadState : public GameActionState {
    Routine Run() override;
};

class GameInitState : public GameActionState {
    Routine Run() override;

    Inject<GameMultiplierManager> _multiplier{this};
    Inject<ITutorials> _tutorials{this};
};

class GameShowState : public GameActionState {
    Routine Run() override;

    Inject<GameMultiplierManager> _multiplier{this};
    Inject<ITutorials> _tutorials{this};
};

// The board waits for the player.
class GameIdleState : public GameActionState {
    Routine Run() override;

    Inject<InputManager> _input{this};
};

// A throw, and what follows from it.
class GameTurnState : public GameActionState {
    Routine Run() override;
    Task<bool> HasDice();
    Task<bool> Throw(); // true if the next one follows by itself

    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GamePlayButtonManager> _playButton{this};
    Inject<GamePlayManager> _play{this};
    Inject<ITutorials> _tutorials{this};
    Inject<OwedItems> _owed{this};
    Inject<ToastManager> _toasts{this};
};

// Leads from a throw or the city back to `GameIdleState`. The argument `true` means that the player comes
// from the city.
class GameGoIdleState : public GameActionState {
    Routine Run() override;

    Inject<ITutorials> _tutorials{this};
};

}
