#pragma once

#include "shared/board/BoardGame.h"
#include "shared/board/Output.h"

namespace Shared::Board {

class SpyHuntStateChangedOutput : public Output {
public:
    explicit SpyHuntStateChangedOutput(List<int32_t> cellsAdded) : CellsAdded(std::move(cellsAdded)) {}

    List<int32_t> CellsAdded; // none: all spies have left

    std::string ToString() const override;
};

class SpyHuntCollectOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    List<int32_t> CellsAdded;
    ItemDefinitionList Items;
    int32_t PenaltyMultiplier = 0; // for the hunt that follows
    int32_t StarLevel = 0;         // of the cell, which decides what it pays

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

// Spies sit on the board. Catching one pays by the stars of its cell.
namespace SpyHunts {

void InitState(BoardGame& game);
void SetRules(BoardGame& game, const List<SpyHuntRuleDto>& rules);

OutputList PrepareState(BoardGame& game);
OutputList ProcessStandOnCell(BoardGame& game, int32_t cell, int32_t multiplier);

// What a spy pays in a shop with so many stars. The first range stands in for levels that none covers. None
// without any.
const SpyHuntStarsDto* FindStars(const List<SpyHuntStarsDto>& ranges, int32_t level);

}

}
