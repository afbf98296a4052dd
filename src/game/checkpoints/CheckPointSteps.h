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

// The points of an event fly from their cell to its panel. The board waits for them only if they have reached
// a reward.
class EventPointsCollectOutputSubAction : public GameBoardSubAction<Board::EventPointsCollectOutput> {
    void Prepare() override;
    Routine Process() override;

    int64_t _sum = 0; // the player's points with these; 0: they don't count
    String _event;    // whose points they are

    Inject<GameBoardManager> _board{this};
    Inject<GameCheckPointsManager> _checkPoints{this};
};

// Shows points of the event. Ends when they are counted on the panel and the player has collected the rewards
// that they have reached.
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
