#pragma once

#include "game/board/playback/GameBoardSubAction.h"
#include "shared/board/TurnOutputs.h"
#include "shared/board/cells/PayingCells.h"

namespace Game {

class BaseCellView;
class GameAttackManager;
class GameBoardManager;
class GameItemsManager;
class LobbyView;

// Items that don't come from a cell are credited at once.
class ItemsOutputSubAction : public GameBoardSubAction<Board::ItemsOutput> {
    void Prepare() override;
    Routine Process() override;

    Inject<GameBoardManager> _board{this};
    Inject<GameItemsManager> _items{this};
};

// What a cell or its game has paid flies to the counters and is credited when it lands.
class CellItemsOutputSubAction : public GameBoardSubAction<Board::CellItemsOutput> {
    void Prepare() override;
    Routine Process() override;
    void PayMoney(const Reward& payout, const BaseCellView& cell);
    Routine PayDice(Reward payout, Board::CellType from);

    Inject<GameAttackManager> _attack{this};
    Inject<GameBoardManager> _board{this};
    Inject<GameItemsManager> _items{this};
    Inject<LobbyView> _lobby{this};
};

}
