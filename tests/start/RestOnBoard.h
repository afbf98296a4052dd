#pragma once

#include "engine/testing/TestDriver.h"
#include "game/board/GameStateManager.h"
#include "start/GetRunning.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

#include <gtest/gtest.h>

namespace Game {

// Takes whatever comes, and taps all over the screen, until the board waits for the player and no window
// follows.
inline void RestOnBoard(TestDriver& player)
{
    constexpr const char* buttons[] = {"COLLECT", "CONTINUE", "close", "leave"};
    auto& windows = GetRunning<WindowsManager>();
    for (int32_t i = 0, quiet = 0; quiet < 5; ++i) {
        ASSERT_LT(i, 2000) << NameOf(windows.CurrentPopupId()) << " " << NameOf(windows.CurrentWindowId());
        bool isOpen = windows.TotalOpened() > 0;
        bool isIdle = GetRunning<GameStateManager>().Current() == GameState::Idle;
        quiet = isIdle && !isOpen ? quiet + 1 : 0;
        auto press = [&](const char* button) { return player.Press(button); };
        if (isOpen && std::ranges::none_of(buttons, press))
            player.TapAbout(i);
        player.Steps(10);
    }
}

}
