#pragma once

#include "framework/actions/ActionBase.h"
#include "shared/board/Output.h"

namespace Game {

class OwedItems;

// Shows what has happened on the board, one outcome after the other.
class GameBoardAction : public ActionBase {
public:
    explicit GameBoardAction(Board::OutputList outputs = {}) : _outputs(std::move(outputs)) {}

    // Adds an outcome, which may be shown much later. What it pays is owed to the player from now on.
    void Add(const std::shared_ptr<const Board::Output>& output, IContext& game);

private:
    bool Do() override;
    void CancelCompleteHandler() override;

    Board::OutputList _outputs;
    bool _hasWheelPaid = false; // the next outcome only repeats what the wheel has paid

    Inject<OwedItems> _owed{this};
};

}
