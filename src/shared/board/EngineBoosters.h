#pragma once

#include "shared/board/BoardGame.h"
#include "shared/board/Output.h"

namespace Shared::Board {

class BoosterObjectsStateChangedOutput : public Output {
public:
    BoosterObjectsStateChangedOutput(String boosterKey, List<int32_t> cellsAdded)
        : BoosterKey(std::move(boosterKey)),
          CellsAdded(std::move(cellsAdded))
    {}

    String BoosterKey; // none: the objects of all boosters have left
    List<int32_t> CellsAdded;

    std::string ToString() const override;
};

class BoosterObjectCollectOutput : public CellOutput {
public:
    BoosterObjectCollectOutput(int32_t cell, List<int32_t> cellsAdded)
        : CellOutput(cell),
          CellsAdded(std::move(cellsAdded))
    {}

    List<int32_t> CellsAdded;

    std::string ToString() const override;
};

// Tells that throws cost no dice for a while from now on.
class BoosterObjectUnlimitedDicesCollectOutput : public BoosterObjectCollectOutput {
public:
    BoosterObjectUnlimitedDicesCollectOutput(int32_t cell, List<int32_t> cellsAdded, TimeSpan duration)
        : BoosterObjectCollectOutput(cell, std::move(cellsAdded)),
          Duration(duration)
    {}

    TimeSpan Duration;

    std::string ToString() const override;
};

// While an engine booster is active, its objects lie on the board.
namespace EngineBoosters {

void InitState(BoardGame& game);

OutputList PrepareState(BoardGame& game);
OutputList ProcessStandOnCell(BoardGame& game, int32_t cell);

}

}
