#pragma once

#include "base/Poly.h"
#include "shared/Random.h"

// The saved state of the board: what every throw changes. The services keep and send the same records.
namespace Shared::Board {

RECORD(CellState, Record, (int32_t) Cell);
RECORD(PoliceCellState, CellState, (int32_t) CellMultiplier);
KINDS(CellState, PoliceCellState);

RECORD(StarsGroupState, Record,
    (String) GroupKey,
    (Map<int32_t, int32_t>) CellLevels); // by cell, in the order of the settings

RECORD(StarsState, Record,
    (List<StarsGroupState>) Groups,
    (Nested<RandomState>) Random);

RECORD(ShieldsState, Record,
    (int32_t) Current,
    (int32_t) Limit,
    (List<int32_t>) Cells);

RECORD(SpyHuntsState, Record,
    (int32_t) Limit, // the most that was ever granted
    (List<int32_t>) Cells);

RECORD(EventPointsState, Record,
    (List<int32_t>) Cells,
    (String) RootKey, // of the event whose objects lie on the board
    (Nested<RandomState>) Random);

RECORD(GameBoosterState, Record,
    (List<int32_t>) Cells,
    (String) BoosterKey);

RECORD(GameBoostersState, Record,
    (List<GameBoosterState>) Boosters,
    (Nested<RandomState>) Random);

// How often each scripted feature has run. The scripts are in `GamePredefinedDto`.
RECORD(GamePredefinedState, Record,
    (int64_t) DarkScamGamesCount,
    (int64_t) DarkScamBankHeistCount,
    (int64_t) CasinoCount,
    (int64_t) PoliceCount,
    (int64_t) LawCount,
    (int64_t) ShootingGalleryCount,
    (int64_t) ShieldCount,
    (int64_t) StarCount,
    (int64_t) SpyHuntCount);

// `GameManager::Init` completes the parts that are missing.
RECORD(BoardState, Record,
    (int32_t) Cell,
    (int64_t) Circle,
    (int64_t) ThrowsCount,
    (int32_t) PotIteration, // aimed throws in a row while an event runs
    (int32_t) CityIndex,    // set by the caller before every `Init`; neither stored nor sent
    (Nested<RandomState>) Random,
    (List<Poly<CellState>>) CellStates,
    (Nested<StarsState>) Stars,
    (Nested<ShieldsState>) Shields,
    (Nested<SpyHuntsState>) SpyHunts,
    (Nested<EventPointsState>) EventPoints,
    (Nested<GamePredefinedState>) Predefined,
    (Nested<GameBoostersState>) Boosters);

// The stars on a cell, by the first group that lists it.
int32_t GetStarLevel(const BoardState& state, int32_t cell);

// Tells at a glance whether two sides have played the same throws.
int64_t GetStateHashCode(const BoardState& state);

}
