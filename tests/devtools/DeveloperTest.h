#pragma once

#include "devtools/DeveloperTools.h"
#include "devtools/cheats/CheatPanel.h"
#include "engine/platform/App.h"
#include "engine/platform/Screen.h"
#include "game/board/GameStateManager.h"
#include "start/GameTest.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// The game as developers have it.
struct DeveloperTest : GameTest {
    void Start()
    {
        App::Build().stage = ReleaseStage::Develop;
        StartGame(InstallDeveloperTools);
    }

    // Taps these places, one after the other. They are fractions of the screen, counted from the lower left
    // corner.
    void Tap(std::initializer_list<Vec2> places)
    {
        for (Vec2 place : places)
            player.Tap(place * Screen::Area().Size());
    }

    bool Shows(std::string_view text) { return std::ranges::count(player.VisibleTexts(), text) > 0; }

    void Press(std::string_view button)
    {
        EXPECT_TRUE(player.Until([&] { return player.Press(button); }, 3)) << button;
        player.Steps(4);
    }

    // One of many taps all over the screen. They may open the panel, whose rows could end the game.
    void TapAbout(int32_t number)
    {
        auto& windows = GetRunning<WindowsManager>();
        if (windows.IsOpened(CheatPanelData::Id()))
            windows.Close(CheatPanelData::Id());
        else
            player.TapAbout(number);
    }

    // Taps whatever comes until the board waits for him, also after a new start.
    void Rest()
    {
        for (int32_t i = 0, quiet = 0; quiet < 20; ++i) {
            ASSERT_LT(i, 6000);
            player.Steps();
            if (!FindAnywhere<EngineStartBehaviour>()) {
                quiet = 0;
                continue;
            }
            auto& windows = GetRunning<WindowsManager>();
            bool isBusy = windows.TotalOpened() > 0;
            bool isIdle = GetRunning<GameStateManager>().Current() == GameState::Idle;
            quiet = isIdle && !isBusy ? quiet + 1 : 0;
            if (isBusy)
                TapAbout(i);
        }
    }
};

}
