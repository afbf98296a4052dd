/*
 * Measures a throw by the board rules alone, once for each of three strategies. The fixed seed
 * lets them start from the same random state, and one game serves all iterations, so board setup
 * stays out of the measurement.
 */
#include "shared/board/GameManager.h"
#include "shared/samples/BoardTestData.h"

#include <benchmark/benchmark.h>

using namespace Shared;
using namespace Shared::Board;
using namespace Shared::Samples;

static void PlayThrow(benchmark::State& state, PlayStrategyType strategy)
{
    GameManager game;
    game.SetCellRules(BoardRulesTestData::GetCells());
    game.Init(EngineTestData::GetConfig(), {.Random = RandomState{.Seed = 5}});
    for (auto _ : state)
        benchmark::DoNotOptimize(game.Play(3, strategy));
}
BENCHMARK_CAPTURE(PlayThrow, Default, PlayStrategyType::Default);
BENCHMARK_CAPTURE(PlayThrow, IncreaseDices, PlayStrategyType::IncreaseDices);
BENCHMARK_CAPTURE(PlayThrow, IgnoreEventPoints, PlayStrategyType::IgnoreEventPoints);
