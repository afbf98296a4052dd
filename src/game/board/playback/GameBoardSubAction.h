#pragma once

#include "base/Waits.h"
#include "framework/actions/ActionManager.h"
#include "framework/actions/Flow.h"
#include "game/items/Reward.h"
#include "shared/board/Output.h"

namespace Game {

// Shows one outcome of a throw.
class BoardStep : public Flow {
public:
    // Before the first outcome is shown. What it pays is owed from now on, whatever comes between.
    virtual void Prepare() {}

    void PayAll() { _owed->Pay(_payouts); }

protected:
    Rewards _payouts;
    Inject<OwedItems> _owed{this};
};

// An error in it is logged, and the next outcome has its turn.
template <std::derived_from<Board::Output> T> class GameBoardSubAction : public BoardStep {
public:
    using OutputType = T;

    void SetOutput(std::shared_ptr<const T> output) { _output = std::move(output); }

protected:
    virtual Routine Process() = 0;

    std::shared_ptr<const T> _output;

private:
    Routine Run() final
    {
        if (!co_await Process())
            PayAll();
    }
};

}
