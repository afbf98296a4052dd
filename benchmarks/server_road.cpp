/*
 * Measures two exchanges between the game and its server without a network: a start that fetches
 * settings, and a throw that is saved and sent. Faked web answers come from the game's own JSON
 * assets, a manually stepped runtime works in a temporary folder, and a context on top installs
 * the services under test. The device is created before the contexts and outlives them.
 */
#include "engine/Runtime.h"
#include "engine/assets/Assets.h"
#include "engine/net/WebRequest.h"
#include "framework/context/Context.h"
#include "sdk/start/KitExtension.h"
#include "server/BoardServer.h"
#include "server/settings/GameSettingsManager.h"
#include "server/states/StateKeeper.h"
#include "shared/board/GameManager.h"
#include "shared/samples/BoardTestData.h"

#include <benchmark/benchmark.h>

#include <filesystem>

using namespace Game;

namespace {

// Services whose settings are those of the offline game.
WebAnswer AnswerOf(const WebQuery& query)
{
    // Other GET requests get 304, which means "not modified" in HTTP, and other methods get an
    // empty object.
    if (query.url.find("summary/data") == query.url.npos)
        return query.method == "GET" ? WebAnswer{.result = WebResult::Success, .status = 304}
                                     : WebAnswer::Of(200, "{}");
    // The hash is "1" in each answer, so a second fetch meets the same hash as the first.
    SettingsDataResponse settings{.Hash = "1"};
    for (const SettingsGroup& group : SettingsGroups()) {
        for (const SettingsScope& scope : group.Scopes) {
            auto text = Assets::Load<TextAsset>(fmt::format("JSON/{}", scope.LocalName));
            settings.Scopes.push_back(
                {.Scope = scope.Name, .Hash = "1", .Data = Json::Parse(text ? text->text : "{}")});
        }
    }
    return WebAnswer::Of(200, ToJson(settings));
}

struct Device {
    Device() { Web::Fake(AnswerOf); }
    ~Device()
    {
        Web::Stop();
        std::filesystem::remove_all(root);
    }

    // Must stand before `runtime`, whose options read it. The new id gives each device its own
    // folder.
    std::string root = std::filesystem::temp_directory_path() / ("game_" + NewGuid());
    Runtime runtime{{.manual = true, .root = root}};
};

template <class State, StateFile file> class Keeper : public StateKeeper<State, file> {
public:
    const State* GetState() const override { return &_state; }
    void Change(State next)
    {
        _state = std::move(next);
        this->Changed();
    }

private:
    // Takes the state over without calling Changed(), unlike Change().
    void OnBegin(State newest) override { _state = std::move(newest); }

    State _state;
};
using BoardKeeper = Keeper<Board::BoardState, StateFile::Game>;
using DiceKeeper = Keeper<Board::DicesState, StateFile::Dices>;

struct Online : Context {
    Online()
    {
        Install<KitExtension>();
        Install<RpcManager>();
        Install<BoardServer>();
        Install<GameSettingsManager>();
        Install<GameStorageManager>();
        Install<BoardKeeper>();
        Install<DiceKeeper>();
        Initialize();
        Get<RpcManager>()->Connect({.UseGameSettingsCaching = true}, "token");
    }
};

void FetchSettings(Device& device)
{
    Online game;
    auto fetch = game.Get<GameSettingsManager>()->Fetch();
    // The runtime is manual, so its frames pass only when this loop steps it.
    while (!fetch.IsDone())
        device.runtime.Step();
    if (!fetch.Result())
        throw std::runtime_error("The settings could not be fetched");
}

}

static void StartWithUnchangedSettings(benchmark::State& state)
{
    Device device;
    // The first fetch stays outside the measured loop, so the loop measures only the later ones.
    FetchSettings(device);
    for (auto _ : state)
        FetchSettings(device);
}
BENCHMARK(StartWithUnchangedSettings)->Unit(benchmark::kMillisecond);

// What a throw costs the frame besides the rules.
static void SaveAndSendThrow(benchmark::State& state)
{
    Device device;
    Online game;
    Board::GameManager board;
    board.Init(Samples::EngineTestData::GetConfig());
    board.PrepareState();
    game.Get<GameStorageManager>()->Begin();
    for (auto _ : state) {
        game.Get<BoardKeeper>()->Change(board.GetState());
        game.Get<DiceKeeper>()->Change({.Amount = 50});
        game.Get<BoardServer>()->Play({.Multiplier = 5, .CheckPointSegmentKey = "default"}, {});

        // The frame itself isn't measured, only the three calls above.
        state.PauseTiming();
        device.runtime.Step();
        state.ResumeTiming();
    }
}
// The count is fixed because the library would otherwise choose it by measured time, and the
// paused steps would prolong the run.
BENCHMARK(SaveAndSendThrow)->Unit(benchmark::kMicrosecond)->Iterations(1000);
