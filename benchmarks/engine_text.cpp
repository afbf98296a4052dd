/*
 * Measures text at two levels: frames of a scene with unchanged texts, and the layout of one
 * paragraph by itself. Both use the same string with markup.
 */
#include "engine/Runtime.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"

#include <benchmark/benchmark.h>

using namespace Engine;

static constexpr std::string_view paragraph =
    "Roll the <b>dice</b> and <color=orange>collect</color> five more of them before the event ends!";

static void FrameWithTextsAtRest(benchmark::State& state)
{
    Runtime runtime({.manual = true, .seed = 1});
    auto canvas = SceneObject::Create("canvas")->Add<Canvas>();
    // With an argument of 0 the canvas stays empty, which gives the cost of the bare frame to
    // subtract from the one with 300 texts.
    for (int64_t i = 0; i < state.range(); ++i)
        SceneObject::Create("text", canvas->Object())->Add<Text>()->SetText(paragraph);
    // Whatever the texts need in their first frame is done here, outside the timing.
    runtime.Step(1 / 60.f);
    for (auto _ : state)
        runtime.Step(1 / 60.f);
}
BENCHMARK(FrameWithTextsAtRest)->Arg(0)->Arg(300)->Unit(benchmark::kMicrosecond);

static void LayOutText(benchmark::State& state)
{
    TextFormat format{.isFitted = state.range() != 0};
    // A new layout is built in each pass, so no earlier result is reused.
    for (auto _ : state)
        benchmark::DoNotOptimize(TextLayout(paragraph, format, {0, 0, 400, 100}));
}
BENCHMARK(LayOutText)->ArgName("fitted")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
