#pragma once

#include "server/states/StateKeeper.h"

namespace ZandorraSDK {
class ActionManager;
class INtpTimer;
}

namespace Game {

class BoardView;
class GameBoardManager;
class GameBoosterManager;
class GameDiceProgressManager;
class GamePlayButtonManager;
class GamePlayManager;
class GameStateManager;
class RpcManager;

RECORD(FreeThrowsState, Record, (TimeSpan) Owed); // won, but the player hasn't seen it arrive yet

// While its booster is active, golden dice lie on the board. When the token steps on one, throws are free for
// a while.
class FreeThrowsManager : public StateKeeper<FreeThrowsState, StateFile::FreeThrows> {
public:
    const State* GetState() const override { return &_state; }

    // From now on the player owns this free time. It begins with `Pay`, or at the next start if the game ends
    // before that.
    void Owe(TimeSpan time);
    void Pay();

    void SpawnObjects(const List<int32_t>& cells);

protected:
    void Initialize() override;

private:
    void OnBegin(State newest) override;
    void ShowObjects();
    Routine ShowFreeTime();
    void SetFree(bool isFree);

    State _state;
    RoutineHandle _freeTime;

    Inject<ActionManager> _actions{this};
    Inject<BoardView> _boardView{this};
    Inject<GameBoardManager> _board{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GamePlayButtonManager> _playButton{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameStateManager> _states{this};
    Inject<INtpTimer> _clock{this};
    Inject<RpcManager> _rpc{this};
};

}
