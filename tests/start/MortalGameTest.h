#pragma once

#include "start/GameTest.h"
#include "ui/windows/WindowsManager.h"

#include <filesystem>

namespace Game {

// A new player whose device ends the game whenever it likes.
class MortalGameTest : public testing::Test {
protected:
    MortalGameTest() { Start(); }
    ~MortalGameTest() override { Log::SetLoggerDebugType(LoggerDebugType::ProductionThread); }

    // What the game does on its way out is lost.
    void Kill()
    {
        player->Steps(2); // in which a worker writes
        std::string left = Folder();
        ++_lives;
        std::filesystem::copy(left, Folder(), std::filesystem::copy_options::recursive);
        _runtime.reset();
        Start();
    }

    // Collects whatever comes before it.
    void PlayUntil(WindowId window)
    {
        auto& windows = GetRunning<WindowsManager>();
        for (int32_t i = 0; !windows.IsOpened(window); ++i) {
            ASSERT_LT(i, 400) << NameOf(window);
            if (windows.TotalOpened() > 0 && !player->Press("COLLECT"))
                player->Tap({60 + i * 97 % 600, 100 + i * 173 % 1000});
            player->Steps(20);
        }
    }

    std::optional<TestDriver> player;

private:
    void Start()
    {
        _runtime.emplace(RuntimeOptions{.manual = true, .root = Folder(), .seed = 1});
        player.emplace(*_runtime);
        StartGame();
        player->Steps(60);
    }

    std::string Folder() const { return fmt::format("{}/{}", _root.path, _lives); }

    TemporaryRoot _root;
    int32_t _lives = 0;
    std::optional<Runtime> _runtime;
};

}
