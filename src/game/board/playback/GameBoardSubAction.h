#pragma once

#include "base/Waits.h"
#include "framework/actions/Flow.h"
#include "shared/board/Output.h"

namespace Game {

// Shows one outcome of a throw. An error in it is logged, and the next one has its turn.
template <std::derived_from<Board::Output> T> class GameBoardSubAction : public Flow {
public:
    using OutputType = T;

    void SetOutput(std::shared_ptr<const T> output) { _output = std::move(output); }

protected:
    virtual Routine Process(const T& output) = 0;

private:
    Routine Run() final { co_await Process(*_output); }

    std::shared_ptr<const T> _output;
};

}
