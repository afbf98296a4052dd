#pragma once

#include "shared/board/BoardGame.h"
#include "shared/board/Output.h"

namespace Shared::Board {

class ShieldStateChangedOutput : public Output {
public:
    explicit ShieldStateChangedOutput(List<int32_t> cellsAdded) : CellsAdded(std::move(cellsAdded)) {}

    List<int32_t> CellsAdded;

    std::string ToString() const override;
};

class ShieldCollectOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    int32_t ShieldsAdded = 0;   // those that the player could hold
    int32_t ShieldsDropped = 0; // all that the object gave
    ItemDefinitionList Items;   // for the others
    List<int32_t> CellsAdded;

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;

    // Reads `ShieldsAdded` from the text of such an output. None for any other text.
    static std::optional<int32_t> ReadShieldsAdded(std::string_view text);
};

// Some shields always lie on the board. Standing on one gives as many as the throw cost dice.
namespace Shields {

void InitState(BoardGame& game);
void SetRules(BoardGame& game, const List<ShieldRuleDto>& rules);

OutputList PrepareState(BoardGame& game);
OutputList ProcessStandOnCell(BoardGame& game, int32_t cell, int32_t multiplier);

}

}
