#pragma once

#include "game/board/GameDiceProgressManager.h"
#include "game/items/InventoryManager.h"
#include "start/GameTest.h"
#include "ui/windows/WindowsManager.h"

#include <filesystem>

namespace Game {

// A new player whose device ends the game whenever it likes.
class KilledGame : public testing::Test {
protected:
    explicit KilledGame(float frameSeconds = 1 / 60.f) : _frameSeconds(frameSeconds) { Start(); }
    ~KilledGame() override { Log::SetLoggerDebugType(LoggerDebugType::ProductionThread); }

    void Start()
    {
        runtime.emplace(RuntimeOptions{.manual = true, .root = Folder(), .seed = 1});
        player.emplace(*runtime, _frameSeconds);
        StartGame();
    }

    // What the game does on its way out is lost. The next one has begun by then.
    void Kill()
    {
        player->Steps(2); // in which a worker writes
        std::string left = Folder();
        ++lives;
        std::filesystem::copy(left, Folder(), std::filesystem::copy_options::recursive);
        runtime.reset();
        Start();
        player->Until([] { return false; }, 5);
    }

    int64_t Money() { return GetRunning<InventoryManager>().GetItemAmount(MoneyItem()); }
    int64_t Dices() { return GetRunning<GameDiceProgressManager>().Amount(); }

    std::string Folder() const { return fmt::format("{}/{}", root.path, lives); }

    TemporaryRoot root;
    int32_t lives = 0;
    std::optional<Runtime> runtime;
    std::optional<TestDriver> player;

private:
    float _frameSeconds;
};

}
