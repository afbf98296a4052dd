#pragma once

#include "game/board/playback/GameBoardSubAction.h"
#include "game/items/Reward.h"
#include "shared/board/EventPoints.h"

namespace Game {

class GameBoardManager;
class GameCheckPointsManager;
class GameItemsManager;
class LobbyView;
class WindowsManager;
class WindowsQueueManager;

// The points of an event fly from their cell to its panel. Only a reward keeps the board waiting.
class EventPointsCollectOutputSubAction : public GameBoardSubAction<Board::EventPointsCollectOutput> {
    void Prepare() override;
    Routine Process() override;

    int64_t _sum = 0; // that the player has with them; 0: they don't count

    Inject<GameBoardManager> _board{this};
    Inject<GameCheckPointsManager> _checkPoints{this};
};

// Ends when the player has seen them counted, and has collected what they have reached.
class CollectEventPointsAction : public Flow {
public:
    CollectEventPointsAction(std::shared_ptr<const Board::EventPointsCollectOutput> output, int64_t sum)
        : _output(std::move(output)),
          _sum(sum)
    {}

private:
    Routine Run() override;
    Task<> TakeFromPanel(Rewards won);

    std::shared_ptr<const Board::EventPointsCollectOutput> _output;
    int64_t _sum;

    Inject<GameBoardManager> _board{this};
    Inject<GameCheckPointsManager> _checkPoints{this};
    Inject<GameItemsManager> _items{this};
    Inject<LobbyView> _lobby{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueManager> _queue{this};
};

}
