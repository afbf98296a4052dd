#pragma once

#include "base/Time.h"
#include "engine/assets/Assets.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameStateManager.h"
#include "game/items/InventoryManager.h"
#include "start/GameTest.h"
#include "ui/windows/WindowsManager.h"

#include <filesystem>

namespace Game {

struct KilledGameOptions {
    float frameSeconds = 1 / 60.f;
    const char* queue = nullptr; // settings by which windows open by themselves; else those of the game
    float firstSeconds = 5; // how long each start plays before the test goes on
    bool hasTutorials = false;
    bool hasFair = false; // a new start pays at once what was won at the fair before
    std::string services; // the settings by which it finds them; else it plays offline
};

// A new player whose device ends the game whenever it likes.
class KilledGame : public testing::Test {
protected:
    explicit KilledGame(KilledGameOptions options = {}) : _options(options) { Start(); }
    ~KilledGame() override { Log::SetLoggerDebugType(LoggerDebugType::ProductionThread); }

    void Start(double secondsLater = 0)
    {
        runtime.emplace(RuntimeOptions{.manual = true, .root = Folder(), .seed = 1});
        runtime->Step(float(secondsLater));
        player.emplace(*runtime, _options.frameSeconds);
        hurried.emplace(*runtime, std::max(_options.frameSeconds, 0.1f));
        if (!_options.services.empty()) {
            App::SettingsFile() = root.path + "/settings.json";
            Files::Write(App::SettingsFile(), _options.services);
        }
        if (_options.queue)
            Assets::Add(
                "WindowQueueSettings", [this] { return std::make_unique<TextAsset>(_options.queue); });
        if (!_options.hasFair)
            Assets::Add("game/checkpoints-state", [] { return std::make_unique<TextAsset>("{}"); });
        if (!_options.hasTutorials)
            SkipTutorials();
        StartGame();
        // Before the game begins it may ask the network, which the game's clock would outrun.
        player->Until([] { return bool(FindAnywhere<EngineStartBehaviour>()); }, 60);
        hurried->Until([] { return false; }, _options.firstSeconds);
    }

    // What the game does on its way out is lost. The next one begins after so many seconds.
    void Kill(double secondsAway = 0)
    {
        player->Steps(2); // gives a worker time to write the progress
        std::string left = Folder();
        ++lives;
        std::filesystem::copy(left, Folder(), std::filesystem::copy_options::recursive);
        OnKilled();
        double now = Time::RealSinceStart() + secondsAway;
        runtime.reset();
        Start(now);
    }

    // Called when the files of the old game are copied, and it can still be looked at.
    virtual void OnKilled() {}

    // Collects whatever comes before it.
    void PlayUntil(WindowId window)
    {
        auto& windows = GetRunning<WindowsManager>();
        for (int32_t i = 0; !windows.IsOpened(window); ++i) {
            ASSERT_LT(i, 400) << "window " << int32_t(window);
            if (windows.TotalOpened() > 0 && !player->Press("COLLECT"))
                player->TapAbout(i);
            player->Steps(20);
        }
    }

    // Taps whatever comes until the board waits for him.
    void Rest()
    {
        auto& windows = GetRunning<WindowsManager>();
        for (int32_t i = 0, quiet = 0; quiet < 10; ++i) {
            ASSERT_LT(i, 3000);
            bool isIdle = GetRunning<GameStateManager>().Current() == GameState::Idle;
            quiet = isIdle && windows.TotalOpened() == 0 ? quiet + 1 : 0;
            if (windows.TotalOpened() > 0)
                player->TapAbout(i);
            player->Steps();
        }
    }

    int64_t Money() { return GetRunning<InventoryManager>().GetItemAmount(MoneyItem()); }
    int64_t Dices() { return GetRunning<GameDiceProgressManager>().Amount(); }

    std::string Folder() const { return fmt::format("{}/{}", root.path, lives); }

    TemporaryRoot root;
    int32_t lives = 0;
    std::optional<Runtime> runtime;
    std::optional<TestDriver> player;
    std::optional<TestDriver> hurried; // for times at which nobody looks

private:
    KilledGameOptions _options;
};

}
