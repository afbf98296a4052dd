#pragma once

#include "shared/Items.h"
#include "shared/board/CellDto.h"

// What lies on the board besides its cells, as the settings describe it.
namespace Shared::Board {

// Cells that share objects: as long as it can, a feature puts at most one into each group.
RECORD(CellGroupDto, Record,
    (String) GroupKey,
    (List<int32_t>) Cells);

using StarsGroupDto = CellGroupDto;
using ShieldGroupDto = CellGroupDto;
using SpyHuntGroupDto = CellGroupDto;
using EventPointsGroupDto = CellGroupDto;
using EngineBoosterObjectsGroupDto = CellGroupDto;

RECORD(StarsRewardItemDto, Record,
    (String) Key,
    (int32_t) Index,
    (int32_t) Probability,
    (int32_t) IncomeMultiplier,
    (ItemDefinitionList) Rewards,
    (String) Icon);

RECORD(StarsDto, Record,
    (String) Key,
    (int32_t) StarsCount, // that fill a cell
    (List<StarsRewardItemDto>) RewardItems,
    (List<StarsGroupDto>) Groups);

ENUM(StarsStrategyType, (Random));

RECORD(ShieldsDto, Record,
    (String) Key,
    (int32_t) Limit, // for a player without shield rules
    (int32_t) ShieldsOnBoard,
    (ItemDefinitionList) OverflowRewards, // for each shield beyond the limit
    (List<ShieldGroupDto>) Groups);

RECORD(SpyHuntStarsDto, Record,
    (int32_t) StarsFrom,
    (int32_t) StarsTo,
    (int32_t) PenaltyIncomeMultiplier,
    (int32_t) RewardIncomeMultiplier);

RECORD(SpyHuntsDto, Record,
    (String) Key,
    (int32_t) Limit, // spies on the board of a player without spy rules
    (List<SpyHuntGroupDto>) Groups,
    (List<SpyHuntStarsDto>) Stars);

// Games that pay event points too.
ENUM(EventPointSourceType, (ShutDown), (BankHeist));

RECORD(EventPointsAdditionalSourceDto, Record,
    (String) SourceKey,
    (EventPointSourceType) Source,
    (int32_t) Points);

RECORD(EventPointsDto, Record,
    (String) Key,
    (String) EventRootKey,
    (int32_t) ObjectsOnBoard,
    (int32_t) ObjectPoints,
    (List<EventPointsGroupDto>) Groups,
    (List<EventPointsAdditionalSourceDto>) AdditionalSources,
    (float) PotLimit,
    (int32_t) TvLimit,
    (int32_t) PotIterationsMax);

RECORD(EventPointsVisualDto, Record,
    (String) Key,
    (String) EventRootKey,
    (String) Icon,
    (String) TitleColor,
    (String) Name,
    (String) ObjectPrefab);

// Boosters that act on the board itself.
RECORD(EngineBoosterDto, Record, (String) Key);

RECORD(EngineBoosterWithObjectsDto, EngineBoosterDto,
    (int32_t) ObjectsOnBoard,
    (String) ObjectPrefab,
    (List<EngineBoosterObjectsGroupDto>) Groups);

RECORD(EngineBoosterUnlimitedDicesDto, EngineBoosterWithObjectsDto, (TimeSpan) Duration);
RECORD(EngineBoosterPoliceEscapeDto, EngineBoosterDto);
KINDS(EngineBoosterDto, EngineBoosterUnlimitedDicesDto, EngineBoosterPoliceEscapeDto);

// Scripted outcomes for early games, by how often the feature has run before (`GamePredefinedState`); those
// of the dice by the throws before.
RECORD(GamePredefinedDto, Record,
    (String) Key,
    (Map<int64_t, int32_t>) CubesSum,
    (Map<int64_t, DarkScamGameType>) DarkScamGame,
    (Map<int64_t, List<String>>) DarkScamBankHeistResult,
    (Map<int64_t, List<ItemType>>) CasinoResult,
    (Map<int64_t, List<std::optional<bool>>>) PoliceResult, // a missing flag is drawn
    (Map<int64_t, String>) LawResult,
    (Map<int64_t, List<String>>) ShootingGalleryResult,
    (Map<int64_t, int32_t>) ShieldPosition,
    (Map<int64_t, int32_t>) StarPosition,
    (Map<int64_t, int32_t>) SpyHuntPosition);

}
