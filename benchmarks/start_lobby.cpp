#include "engine/Runtime.h"
#include "engine/assets/Texture.h"
#include "engine/platform/Input.h"
#include "engine/testing/TestDriver.h"
#include "framework/log/Log.h"
#include "start/GameStart.h"

#include <benchmark/benchmark.h>

#include <filesystem>

using namespace Game;

namespace {

// The offline game at 720x1280, drawn in software.
struct Lobby {
    explicit Lobby(int32_t frames)
    {
        StartGame();
        Log::SetLoggerDebugType(LoggerDebugType::ProductionThread);
        player.Steps(frames);
    }

    Runtime runtime{
        {.manual = true, .root = std::filesystem::temp_directory_path() / "board-game-bench", .seed = 1}};
    TestDriver player{runtime};
};

}

// A player waits a second longer, for which the loading screen stays anyway.
static void StartToLobby(benchmark::State& state)
{
    for (auto _ : state)
        Lobby lobby(70);
}
BENCHMARK(StartToLobby)->Unit(benchmark::kMillisecond);

static void LobbyFrameWithoutDrawing(benchmark::State& state)
{
    Lobby lobby(150);
    for (auto _ : state)
        lobby.player.Steps();
}
BENCHMARK(LobbyFrameWithoutDrawing)->Unit(benchmark::kMillisecond);

// The back key opens a question and closes it. With layout and motions, but without drawing.
static void AskAndCancel(benchmark::State& state)
{
    Lobby lobby(150);
    for (auto _ : state) {
        for (int32_t i = 0; i < 2; ++i) {
            Input::InjectKey(Key::Escape, true);
            Input::InjectKey(Key::Escape, false);
            lobby.runtime.Step(1);
        }
    }
}
BENCHMARK(AskAndCancel)->Unit(benchmark::kMillisecond);

static void DrawLobby(benchmark::State& state, const char* button)
{
    Lobby lobby(150);
    if (*button && !lobby.player.Press(button))
        state.SkipWithError("there is no such button");
    lobby.player.Steps(60);
    for (auto _ : state)
        benchmark::DoNotOptimize(lobby.runtime.TakePicture());
}
BENCHMARK_CAPTURE(DrawLobby, WithHud, "")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawLobby, WhileTheDiceFall, "ROLL")->Unit(benchmark::kMillisecond);
