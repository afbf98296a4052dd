#pragma once

#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/TurnOutputs.h"
#include "shared/board/cells/PayingCells.h"

namespace Game {

class BaseCellView;
class GameBoardManager;
class GameItemsManager;
class LobbyView;

// What is paid without a cell is there at once.
class ItemsOutputSubAction : public GameBoardSubAction<Board::ItemsOutput> {
    void Prepare() override;
    Routine Process() override;

    Inject<GameBoardManager> _board{this};
    Inject<GameItemsManager> _items{this};
};

// After a game the winnings fly to their counters and are credited when they land.
class CellItemsOutputSubAction : public GameBoardSubAction<Board::CellItemsOutput> {
    void Prepare() override;
    Routine Process() override;
    void PayMoney(const Reward& payout, const BaseCellView& cell);
    Routine PayDice(Reward payout, Board::CellType from);

    Inject<GameBoardManager> _board{this};
    Inject<GameItemsManager> _items{this};
    Inject<LobbyView> _lobby{this};
};

}
