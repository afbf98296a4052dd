#pragma once

#include "app/PlayerModel.h"
#include "app/states/AppStateManager.h"
#include "engine/Runtime.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/testing/TestDriver.h"
#include "framework/GameContext.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/cells/GameCommunityChestManager.h"
#include "game/items/InventoryManager.h"
#include "game/lobby/LobbyView.h"
#include "server/notify/GameNotifyManager.h"
#include "ui/windows/WindowsManager.h"

#include <gmock/gmock.h>

namespace Game {

// The offline game with its board and lobby, waiting for the player.
struct BoardFixture : testing::Test {
    // No window opens by itself, unless the queue's settings say so. None: those that come with the game. The
    // folder is where an earlier game has stored its progress. The player's experience has opened bets and
    // automatic play.
    explicit BoardFixture(const char* queueSettings = "{}", std::string folder = {}, int32_t experience = 10);

    template <class T> T& Get() { return *context.Get<T>(); }

    // The turns go on as if the player had closed them at once.
    void SkipGames();

    void Seconds(double seconds, float frame = 0.05f);

    Engine::TemporaryRoot root;
    Engine::Runtime runtime{{.manual = true, .root = root.path}};
    GameContext context;
    Ref<GameStateManager> states;
    Ref<GameBoardManager> board;
    Ref<BoardView> view;
    Ref<LobbyView> lobby;
    TestDriver player{runtime};
};

}
