#include "engine/Runtime.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Texture.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/testing/TestDriver.h"
#include "framework/log/Log.h"
#include "game/SkipTutorials.h"
#include "start/GameStart.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

using namespace Game;

namespace {

// The offline game at 720x1280, drawn in software.
struct Lobby {
    static std::filesystem::path Folder()
    {
        return std::filesystem::temp_directory_path() / "board-game-bench";
    }

    static std::filesystem::path Progress() { return Folder() / "files/game"; }

    explicit Lobby(int32_t frames)
    {
        // No window opens by itself.
        Assets::Add("WindowQueueSettings", [] { return std::make_unique<TextAsset>("{}"); });
        SkipTutorials();
        StartGame();
        Log::SetLoggerDebugType(LoggerDebugType::ProductionThread);
        player.Steps(frames);
    }

    Runtime runtime{{.manual = true, .root = Folder(), .seed = 1}};
    TestDriver player{runtime};
};

}

// From the start of the program until the lobby is there. Players wait a second longer, because the loading
// screen always stays that long.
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

// The frame in which the dice are thrown: it computes the rules, stores the state and begins to show the
// throw.
static void FrameOfAPress(benchmark::State& state)
{
    for (auto _ : state) {
        state.PauseTiming();
        std::filesystem::remove_all(Lobby::Progress()); // a new player, who has dice
        {
            Lobby lobby(300);
            Input::InjectTouch(0, TouchPhase::Began, {360, 230});
            state.ResumeTiming();
            lobby.player.Steps();
            state.PauseTiming();
        }
        state.ResumeTiming();
    }
}
BENCHMARK(FrameOfAPress)->Unit(benchmark::kMillisecond)->Iterations(20);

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

// The view of a city in which nearly all is built.
static void DrawCity(benchmark::State& state)
{
    std::filesystem::remove_all(Lobby::Progress());
    std::filesystem::create_directories(Lobby::Progress());
    std::ofstream(Lobby::Progress() / "player-state.data") << R"({ "City": 20 })";
    std::ofstream city(Lobby::Progress() / "city-state.data");
    city << R"({ "Items": [{ "Key": "Tarvono_1", "Level": 4 })";
    for (int32_t item = 2; item <= 5; ++item)
        city << fmt::format(R"(, {{ "Key": "Tarvono_{}", "Level": 5 }})", item);
    city << "] }" << std::flush;

    Lobby lobby(300);
    if (!lobby.player.Press("BUILD"))
        state.SkipWithError("there is no city");
    lobby.player.Steps(400);
    for (auto _ : state)
        benchmark::DoNotOptimize(lobby.runtime.TakePicture());
}
BENCHMARK(DrawCity)->Unit(benchmark::kMillisecond);

// On a large screen, which tiles of paper cover.
static void DrawWideShop(benchmark::State& state)
{
    Lobby lobby(150);
    Screen::Inject(1920, 1080);
    lobby.player.Steps(10);
    if (!lobby.player.Press("addMoney"))
        state.SkipWithError("there is no way to the shop");
    lobby.player.Steps(120);
    for (auto _ : state)
        benchmark::DoNotOptimize(lobby.runtime.TakePicture());
}
BENCHMARK(DrawWideShop)->Unit(benchmark::kMillisecond);
