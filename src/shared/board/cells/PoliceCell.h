#pragma once

#include "shared/board/cells/CellMove.h"

namespace Shared::Board {

// The player has a few throws to get away from the police.
class PoliceOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    List<bool> Result; // by throw, true for one that got away; those not made stay false
    int32_t ThrowsCount = 0;
    ItemDefinitionList RewardItems; // also when they were not won
    ItemDefinitionList FineItems;   // also when they were not paid
    bool Predefined = false;
    bool HasBooster = false;

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

class PoliceStateChangedOutput : public CellOutput {
public:
    PoliceStateChangedOutput(int32_t cell, int32_t cellMultiplier, int32_t cellMultiplierMax)
        : CellOutput(cell),
          CellMultiplier(cellMultiplier),
          CellMultiplierMax(cellMultiplierMax)
    {}

    int32_t CellMultiplier;
    int32_t CellMultiplierMax;

    std::string ToString() const override;
};

// The cell's own part of the game's state; made where it was missing.
PoliceCellState& EditPoliceCellState(BoardGame& game, const PoliceCellDto& cell, int32_t index);

// Every pass raises the cell's own multiplier, which the next stand uses up.
OutputList ProcessMove(BoardGame& game, const PoliceCellDto& cell, const CellMove& move);

}
