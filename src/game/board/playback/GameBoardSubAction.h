#pragma once

#include "base/TypeName.h"
#include "base/Waits.h"
#include "framework/actions/ActionManager.h"
#include "framework/actions/Flow.h"
#include "framework/log/Log.h"
#include "game/items/OwedItems.h"
#include "shared/board/Output.h"

namespace Game {

// A step of the playback, which shows one outcome of a throw.
class BoardStep : public Flow {
public:
    // Called before the first outcome is shown: what this one pays is owed to the player from then on, even
    // if the game ends before its turn.
    virtual void Prepare() {}

    void PayAll() { _owed->Pay(_payouts); }

protected:
    Rewards _payouts;
    Inject<OwedItems> _owed{this};
};

// A step of the playback for outcomes of one class. An error in it is logged, and the next step has its turn.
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
        Log::Info(LogChannel::Board, ShortTypeNameOf(*this));
        if (!co_await Process())
            PayAll();
    }
};

}
