/*
 * Measures what running tweens cost per frame, and what a whole short animation costs from its
 * creation on. The first benchmark starts its tweens once and then times the steps alone. The
 * second builds new sequences in every pass and steps until their time is over.
 */
#include "engine/Runtime.h"
#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

#include <benchmark/benchmark.h>

using namespace Engine;

static std::vector<Ref<SceneObject>> MakeCoins(int count)
{
    std::vector<Ref<SceneObject>> coins;
    for (int i = 0; i < count; ++i)
        coins.push_back(SceneObject::Create("coin"));
    return coins;
}

static void FrameWithTwoHundredTweens(benchmark::State& state)
{
    Runtime runtime({.manual = true});
    auto coins = MakeCoins(200);
    for (const auto& coin : coins)
        Tween::Move(coin, {1, 2, 3}, 1).With(Ease::InOutBack).BackAndForth();
    for (auto _ : state)
        runtime.Step(1 / 60.f);
}
BENCHMARK(FrameWithTwoHundredTweens);

// Each coin grows, flies and fades away: 440 tweens with their sequences, from start to end.
static void RewardFlight(benchmark::State& state)
{
    Runtime runtime({.manual = true});
    auto coins = MakeCoins(110);
    for (auto _ : state) {
        for (const auto& coin : coins) {
            // Three tweens and their sequence make four per coin, 440 for the 110 coins. The first
            // part takes 0.1 s and the move with its joined scale 0.3 s, so a flight lasts 0.4 s.
            Sequence()
                .Append(Tween::Scale(coin, 1.5f, 0.1f))
                .Append(Tween::Move(coin, {1, 2, 3}, 0.3f).With(Ease::InBack))
                .Join(Tween::Scale(coin, 1, 0.3f));
        }
        // 30 steps are half a second, so a flight is over before the next pass starts another on
        // the same coin.
        for (int i = 0; i < 30; ++i)
            runtime.Step(1 / 60.f);
    }
}
BENCHMARK(RewardFlight)->Unit(benchmark::kMicrosecond);
