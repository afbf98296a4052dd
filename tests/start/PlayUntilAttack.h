#pragma once

#include "game/attack/AttackWindow.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "server/BoardServer.h"
#include "start/GameTest.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// Taps whatever there is until the player may attack somebody. The dice lead there, or they might run out
// before.
inline void PlayUntilAttack(Runtime& runtime)
{
    auto aimAt = [](const List<Board::CellType>& cells) {
        GetRunning<GamePlayManager>().SetCheatCellTypes(cells);
        GetRunning<BoardServer>().CheatCubesStrategy(cells);
    };
    aimAt({Board::CellType::DarkScam});
    TestDriver player(runtime, 0.1f);
    auto& windows = GetRunning<WindowsManager>();
    for (int32_t i = 0; !windows.IsOpened(AttackWindowData::Id()); ++i) {
        ASSERT_LT(i, 3000);
        if (windows.TotalOpened() > 0)
            player.TapAbout(i);
        else if (GetRunning<GameStateManager>().Current() == GameState::Idle)
            player.Press("ROLL");
        player.Steps(5);
    }
    aimAt({});
}

}
