/*
 * Wraps the rows of the board's settings in records with one field, `Items`, so that a settings
 * getter has one type to read for a scope. `SettingsV1Client` pairs these types with their scope
 * constants.
 */
#pragma once

#include "shared/board/BoardSettings.h"
#include "shared/board/Rules.h"
#include "shared/board/SegmentSettings.h"

// The contents of the board's settings scopes. `CommonScopeDto` is one by itself.
namespace Shared::Board {

RECORD(CommonSegmentScopeDto, Record, (List<CommonSegmentDto>) Items);

// `Poly` marks a list whose entries may be of different types derived from `CellDto`; the
// boosters, cell rules and dice rules below are such lists too.
RECORD(EngineCellScopeDto, Record, (List<Poly<CellDto>>) Items);
RECORD(EngineStarScopeDto, Record, (List<StarsDto>) Items);
RECORD(EngineShieldScopeDto, Record, (List<ShieldsDto>) Items);
RECORD(EngineSpyHuntScopeDto, Record, (List<SpyHuntsDto>) Items);
RECORD(EnginePredefinedScopeDto, Record, (List<GamePredefinedDto>) Items);
RECORD(EngineEventPointsScopeDto, Record, (List<EventPointsDto>) Items);
RECORD(EngineEventPointsVisualScopeDto, Record, (List<EventPointsVisualDto>) Items);
RECORD(EngineBoosterScopeDto, Record, (List<Poly<EngineBoosterDto>>) Items);

RECORD(RuleCellScopeDto, Record, (List<Poly<CellRuleDto>>) Items);
RECORD(RuleDiceScopeDto, Record, (List<Poly<DiceRuleDto>>) Items);
RECORD(RuleShieldScopeDto, Record, (List<ShieldRuleDto>) Items);
RECORD(RuleSpyHuntScopeDto, Record, (List<SpyHuntRuleDto>) Items);

}
