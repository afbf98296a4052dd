#pragma once

#include "shared/Boosters.h"
#include "shared/Income.h"
#include "shared/board/BoardSettings.h"
#include "shared/board/CubesDto.h"

namespace Shared::Board {

// All that the rules read. The game makes a new one whenever the player's segment, events or boosters change.
struct GameConfig {
    List<Poly<CellDto>> Cells; // in play order
    Nested<SharedIncomeDto> Income;
    CubesDto Cubes;
    Board::CubesStrategyType CubesStrategyType = {};
    Nested<StarsDto> Stars;
    Board::StarsStrategyType StarsStrategyType = {};
    Nested<ShieldsDto> Shields;
    Nested<SpyHuntsDto> SpyHunts;       // missing while the feature is off
    Nested<EventPointsDto> EventPoints; // missing while no event runs
    Nested<GamePredefinedDto> Predefined;
    List<Poly<Booster>> ActiveBoosters;
    List<Poly<EngineBoosterDto>> EngineBoosters; // of the boosters that are active
};

}
