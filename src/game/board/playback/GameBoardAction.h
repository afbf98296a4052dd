#pragma once

#include "framework/actions/ActionBase.h"
#include "shared/board/Output.h"

namespace Game {

// Shows what has happened on the board, one outcome after the other.
class GameBoardAction : public ActionBase {
public:
    explicit GameBoardAction(Board::OutputList outputs) : _outputs(std::move(outputs)) {}

private:
    bool Do() override;

    Board::OutputList _outputs;
};

}
