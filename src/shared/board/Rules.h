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

// A limit that the player's experience raises. Of several rules the largest limit counts.
RECORD(LimitRuleDto, Record, (String) Key, (int32_t) Limit);
using ShieldRuleDto = LimitRuleDto;  // for the shields that the player can hold
using SpyHuntRuleDto = LimitRuleDto; // for the spies on the board

int32_t GetLimit(const List<LimitRuleDto>& rules, int32_t withoutRules);

bool AppliesTo(const CellRuleDto& rule, CellType type, const String& cellKey);

// What the rules of one kind add to a cell, in their order.
template <class Rule, class Condition = bool (*)(const Rule&)>
ItemDefinitionList GetRuleItems(
    const List<Poly<CellRuleDto>>& rules, CellType type, const String& cellKey, int32_t multiplier,
    Condition condition = [](const Rule&) { return true; })
{
    ItemDefinitionList items;
    for (const auto& entry : rules) {
        const Rule* rule = entry.template As<Rule>();
        if (rule && AppliesTo(*rule, type, cellKey) && condition(*rule))
            items.Append(ItemsHelper::MultiplyItems(rule->Items, multiplier));
    }
    return items;
}

}
