#pragma once

#include "shared/Items.h"
#include "shared/board/CellDto.h"

// What the player's experience adds to the board. The services name the rules in force by their keys.
namespace Shared::Board {

// Adds items to what cells pay.
RECORD(CellRuleDto, Record,
    (String) Key,
    (CellType) Type,
    (List<String>) CellKeys); // none: every cell of the type

RECORD(CellIncomeRuleDto, CellRuleDto, (ItemDefinitionList) Items);

RECORD(CellDarkScamRuleDto, CellRuleDto,
    (DarkScamGameType) GameType,
    (ItemDefinitionList) Items);

RECORD(CellLawRuleDto, CellRuleDto,
    (LawType) Law,
    (ItemDefinitionList) Items);

KINDS(CellRuleDto, CellIncomeRuleDto, CellDarkScamRuleDto, CellLawRuleDto);

// The largest value of each kind replaces that of the dice settings.
RECORD(DiceRuleDto, Record, (String) Key);
RECORD(DiceLimitRuleDto, DiceRuleDto, (int32_t) Limit);
RECORD(DiceRefillRuleDto, DiceRuleDto, (int32_t) Amount);
KINDS(DiceRuleDto, DiceLimitRuleDto, DiceRefillRuleDto);

// The most shields that the player can hold.
RECORD(ShieldRuleDto, Record, (String) Key, (int32_t) Limit);

// The spies on the board.
RECORD(SpyHuntRuleDto, Record, (String) Key, (int32_t) Limit);

}
