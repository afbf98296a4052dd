/*
 * Declares the outputs of the paying cells, their moves and the sums they pay. The outputs for
 * start, business and bribe carry no items, as a separate CellItemsOutput does that; the chest's
 * output holds its own.
 */
#pragma once

#include "shared/board/cells/CellMove.h"

// Start, business, bribe and community chest: cells that pay and do nothing else.
namespace Shared::Board {

class StartOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    std::vector<BoardEventData> GetEventData() const override;
};

class BusinessOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    std::vector<BoardEventData> GetEventData() const override;
};

class BribeOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    std::vector<BoardEventData> GetEventData() const override;
};

// What went into the chest, which the player collects later.
class CommunityChestOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    ItemDefinitionList Items;
    // The multiplier of the throw that filled the chest, not the number of items.
    int32_t DebitCount = 0;

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

// The one move here that also gives something for a pass.
OutputList ProcessMove(BoardGame& game, const StartCellDto& cell, const CellMove& move);
OutputList ProcessMove(BoardGame& game, const BusinessCellDto& cell, const CellMove& move);
OutputList ProcessMove(BoardGame& game, const BribeCellDto& cell, const CellMove& move);
OutputList ProcessMove(BoardGame& game, const CommunityChestCellDto& cell, const CellMove& move);

// These give the amount a stand would pay, without an output. A bribe takes no multiplier because
// the throw doesn't change it.
ItemDefinitionList GetItems(const BoardGame& game, const StartCellDto& cell, int32_t multiplier);
ItemDefinitionList GetItems(const BoardGame& game, const BusinessCellDto& cell, int32_t multiplier);
ItemDefinitionList GetItems(const BoardGame& game, const BribeCellDto& cell);

}
