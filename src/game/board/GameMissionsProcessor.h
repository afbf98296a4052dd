#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "shared/board/Output.h"

namespace Game {

class GameMultiplierManager;
class GamePlayManager;

// Tells what the player does to whoever counts it for tasks and challenges:
//
//     _processor->PROGRESS.Add(this, [this](GameActionType action, int32_t count) { ... });
class GameMissionsProcessor : public Manager {
public:
    // Comes as soon as a throw is computed, before the player sees it. With a higher bet, most of what a
    // throw brings counts several times.
    Event<GameActionType, int32_t> PROGRESS;

    // Counts what the player does beside the board.
    void Count(GameActionType action, int32_t count) { PROGRESS.Invoke(action, count); }

protected:
    void Initialize() override;

private:
    void OnBoard(const std::vector<Board::BoardEventData>& events);

    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GamePlayManager> _play{this};
};

}
