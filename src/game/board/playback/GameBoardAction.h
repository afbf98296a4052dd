#pragma once

#include "framework/actions/ActionBase.h"
#include "shared/board/Output.h"

namespace Game {

class BoardStep;
class ItemCredits;

// Shows what has happened on the board, one outcome after the other.
class GameBoardAction : public ActionBase {
public:
    explicit GameBoardAction(Board::OutputList outputs) : _outputs(std::move(outputs)) {}

    // For what is shown later: what it pays is the player's from now on.
    void Prepare(IContext& game);

private:
    bool Do() override;
    void Add(std::shared_ptr<BoardStep> step, bool isGame, IContext& game);
    void CancelCompleteHandler() override;

    Board::OutputList _outputs;

    Inject<ItemCredits> _credits{this};
};

}
