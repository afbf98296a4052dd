/*
 * Measures 50,000 draws per iteration from one generator, seeded once and never reset between
 * iterations.
 */
#include "shared/Random.h"

#include <benchmark/benchmark.h>

static void Draw50000Numbers(benchmark::State& state)
{
    Shared::Random random(1);
    for (auto _ : state) {
        for (int i = 0; i < 50'000; ++i)
            benchmark::DoNotOptimize(random.Next(0, 100));
    }
}
BENCHMARK(Draw50000Numbers)->Unit(benchmark::kMicrosecond);
