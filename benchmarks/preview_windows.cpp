/*
 * Measures the town and its windows, first as drawn pictures and then as work without drawing.
 * DrawTown takes the name of a button, presses it through a test driver and draws what is on the
 * screen after some steps. The popup benchmark builds a context with layers and a windows manager,
 * and opens and closes one window per pass.
 */
#include "engine/Runtime.h"
#include "engine/assets/Texture.h"
#include "engine/testing/TestDriver.h"
#include "framework/GameContext.h"
#include "preview/AskPopup.h"
#include "preview/PreviewScene.h"
#include "ui/windows/WindowsManager.h"

#include <benchmark/benchmark.h>

using namespace Game;

// A frame in software at 720x1280: the town with its HUD, and what the pressed button opens over it.
static void DrawTown(benchmark::State& state, const char* button)
{
    Runtime runtime({.manual = true, .seed = 1});
    Preview::ShowPreviewScene();
    TestDriver player(runtime);
    player.Steps(2);
    // An empty name skips the press and leaves the plain town. If the press fails, the run is
    // reported as an error and its timing loop does not execute, so no wrong screen is measured.
    if (*button && !player.Press(button))
        state.SkipWithError("there is no such button");
    player.Steps(60);
    for (auto _ : state)
        benchmark::DoNotOptimize(runtime.TakePicture());
}
BENCHMARK_CAPTURE(DrawTown, WithHud, "")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawTown, WithPopup, "Wheel")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawTown, WithList, "goal")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawTown, WithPage, "getMoney")->Unit(benchmark::kMillisecond);

// With layout and motions, but without drawing.
static void OpenAndClosePopup(benchmark::State& state)
{
    Runtime runtime({.manual = true});
    GameContext context;
    auto modules = std::make_shared<ModuleManager>();
    // The popup is added to the modules before they are installed and the context is initialized.
    Preview::AddAskPopup(*modules);
    context.Install(modules);
    context.Install<UILayers>(SceneObject::Create("ui")->Add<UILayers>());
    context.Install<WindowsManager>();
    context.Initialize();
    auto windows = context.Get<WindowsManager>();
    for (auto _ : state) {
        windows->Open(Preview::AskData{.Picture = "icon_dice", .Title = "No dice left", .Message = "Go on?"});
        // A whole second passes in a single step after opening, and again after closing, so both
        // changes get their time before the next pass.
        runtime.Step(1);
        windows->Close(Preview::AskData::Id);
        runtime.Step(1);
    }
}
BENCHMARK(OpenAndClosePopup)->Unit(benchmark::kMillisecond);
