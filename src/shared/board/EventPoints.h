#pragma once

#include "shared/board/BoardGame.h"
#include "shared/board/Output.h"

namespace Shared::Board {

class EventPointsStateChangedOutput : public Output {
public:
    EventPointsStateChangedOutput(List<int32_t> cellsAdded, Nested<RandomState> random)
        : CellsAdded(std::move(cellsAdded)),
          Random(std::move(random))
    {}

    List<int32_t> CellsAdded; // none: the event is over
    Nested<RandomState> Random;

    std::string ToString() const override;
};

class EventPointsCollectOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    int32_t Points = 0;
    List<int32_t> CellsAdded;
    std::optional<EventPointSourceType> Source; // none for an object on the board
    Nested<RandomState> Random;

    std::string ToString() const override;
};

// While an event runs, its points lie on the board, and some games pay them too. Their sum is kept elsewhere.
namespace EventPoints {

void InitState(BoardGame& game);

OutputList PrepareState(BoardGame& game);

// `move` is what happened on the way to the cell.
OutputList ProcessStandOnCell(BoardGame& game, int32_t cell, int32_t multiplier, const OutputList& move);

}

}
