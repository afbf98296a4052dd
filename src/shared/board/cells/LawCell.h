/*
 * Declares what a stand on a law cell gives back and the function that settles the move.
 */
#pragma once

#include "shared/board/cells/CellMove.h"

namespace Shared::Board {

// The card that was drawn.
class LawOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    String Key;
    LawType Type = {};
    std::optional<CellType> RelocationCellType; // where the turn goes on
    Nested<LawItemCellInfoDto> Info;
    ItemDefinitionList Items;
    // Set when a script chose the law, not the strategy or the weights.
    bool Predefined = false;

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

// Empty for a pass; otherwise the LawOutput, then the items if there are some.
OutputList ProcessMove(BoardGame& game, const LawCellDto& cell, const CellMove& move);

}
