#pragma once

#include "shared/board/BoardGame.h"
#include "shared/board/Output.h"

namespace Shared::Board {

class StarLevelChangedOutput : public CellOutput {
public:
    StarLevelChangedOutput(int32_t cell, int32_t starLevel) : CellOutput(cell), StarLevel(starLevel) {}

    int32_t StarLevel;

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

// What one entry of the reward table would have paid.
struct StarsCollectReward {
    int32_t Index;
    ItemDefinitionList Rewards;
};

class StarsCollectOutput : public Output {
public:
    String GroupKey;
    String RewardKey;
    List<int32_t> Cells;
    ItemDefinitionList Items;
    List<StarsCollectReward> RewardsAll;
    int32_t Index = 0;

    std::string ToString() const override;
};

// Each upgrade of the city puts a star on a cell. A group whose cells are all full pays a reward as soon as
// the token stands on one of them, and begins anew.
namespace Stars {

void InitState(BoardGame& game);

OutputList AddStar(BoardGame& game);
OutputList ProcessStandOnCell(BoardGame& game, int32_t cell);

// Draws a reward as a full group does. `index` is its place on the wheel, -1 when there is none.
ItemDefinitionList SpinFortuneWheel(BoardGame& game, int32_t& index);

}

}
