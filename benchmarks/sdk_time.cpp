#include "sdk/time/NtpTimer.h"

#include <benchmark/benchmark.h>

using namespace ZandorraSDK;

// Every timer of the game reads it in each frame, so it must not allocate.
static void ReadTrustedTime(benchmark::State& state)
{
    NtpTimer timer;
    for (auto _ : state)
        benchmark::DoNotOptimize(timer.GetTime());
}
BENCHMARK(ReadTrustedTime);
