#pragma once

#include "base/Time.h"
#include "engine/assets/Assets.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/items/InventoryManager.h"
#include "start/GameTest.h"
#include "ui/windows/WindowsManager.h"

#include <filesystem>

namespace Game {

// A new player whose device ends the game whenever it likes.
class KilledGameTest : public testing::Test {
protected:
    // Windows open by themselves as the queue's settings say, or those that come with the game.
    explicit KilledGameTest(const char* queueSettings = nullptr) : _queueSettings(queueSettings) { Start(); }
    ~KilledGameTest() override { Log::SetLoggerDebugType(LoggerDebugType::ProductionThread); }

    // What the game does on its way out is lost. The player comes back after so many seconds.
    void Kill(double secondsAway = 0)
    {
        player->Steps(2); // in which a worker writes
        std::string left = Folder();
        ++_lives;
        std::filesystem::copy(left, Folder(), std::filesystem::copy_options::recursive);
        double now = Time::RealSinceStart() + secondsAway;
        runtime.reset();
        Start(now);
    }

    int64_t Money() { return GetRunning<InventoryManager>().GetItemAmount(MoneyItem()); }
    int64_t Dices() { return GetRunning<GameDiceProgressManager>().Amount(); }

    std::optional<Runtime> runtime;
    std::optional<TestDriver> player;

private:
    void Start(double now = 0)
    {
        runtime.emplace(RuntimeOptions{.manual = true, .root = Folder(), .seed = 1});
        runtime->Step(float(now));
        if (_queueSettings)
            Assets::Add(
                "WindowQueueSettings", [this] { return std::make_unique<TextAsset>(_queueSettings); });
        player.emplace(*runtime);
        StartGame();
    }

    std::string Folder() const { return fmt::format("{}/{}", _root.path, _lives); }

    const char* _queueSettings;
    TemporaryRoot _root;
    int32_t _lives = 0;
};

}
