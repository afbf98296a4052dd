#pragma once

#include "shared/board/cells/CellMove.h"

namespace Shared::Board {

// A slot machine. Its window only replays the row that was drawn here.
class CasinoOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    List<ItemType> Result; // by slot
    ItemDefinitionList Items;
    bool Predefined = false;

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

OutputList ProcessMove(BoardGame& game, const CasinoCellDto& cell, const CellMove& move);

}
