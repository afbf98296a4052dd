#pragma once

#include "shared/board/cells/CellMove.h"

// Two games against another player. Who that is doesn't matter to the rules.
namespace Shared::Board {

class DarkScamOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    DarkScamGameType GameType = {};
    bool Predefined = false;

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

// Bags were opened until there were enough of one kind.
class DarkScamBankHeistOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    List<String> ResultKeys; // in the order of opening
    Map<String, ItemDefinitionList> RewardsAll;
    String RewardKey;
    BankHeistType RewardType = {};
    int32_t IncomeMultiplier = 0;
    bool Predefined = false;

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

RECORD(DarkScamShutDownRewardCondition, Record, (bool) ShieldOn, (bool) BonusOn);
RECORD(DarkScamShutDownReward, Record,
    (DarkScamShutDownRewardCondition) Condition,
    (ItemDefinitionList) Items);

// An attack follows. It pays one of these.
class DarkScamShutDownOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    List<DarkScamShutDownReward> Rewards;
    float BonusTargetSize = 0;
    float BonusMoveSpeed = 0;
    float BonusMultiplier = 0;

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

OutputList ProcessMove(BoardGame& game, const DarkScamCellDto& cell, const CellMove& move);

// The largest prize of a game.
ItemDefinitionList GetItems(
    const BoardGame& game, const DarkScamCellDto& cell, int32_t multiplier, DarkScamGameType gameType);

}
