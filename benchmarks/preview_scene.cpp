/*
 * Measures the preview scene twice, once by taking pictures of it and once by stepping frames
 * without drawing. Both use a manual runtime with the same seed.
 */
#include "engine/Runtime.h"
#include "engine/assets/Texture.h"
#include "preview/PreviewScene.h"

#include <benchmark/benchmark.h>

using namespace Engine;

// Board, surroundings and HUD.
static void DrawPreview(benchmark::State& state)
{
    Runtime runtime({.manual = true, .seed = 1});
    Preview::ShowPreviewScene();
    // One frame passes before the first picture; the loop doesn't step, so the same moment is
    // drawn over and over.
    runtime.Step(1 / 60.f);
    for (auto _ : state)
        benchmark::DoNotOptimize(runtime.TakePicture());
}
BENCHMARK(DrawPreview)->Unit(benchmark::kMillisecond);

static void FrameOfPreviewWithoutDrawing(benchmark::State& state)
{
    Runtime runtime({.manual = true, .seed = 1});
    Preview::ShowPreviewScene();
    for (auto _ : state)
        runtime.Step(1 / 60.f);
}
BENCHMARK(FrameOfPreviewWithoutDrawing)->Unit(benchmark::kMillisecond);
