/*
 * Sets up the board's scene and the lobby on top of the plain board fixture, so that tests can
 * play turns and tap what is on the screen. The constructor registers views, installs the scene
 * and the managers, shows the lobby and only then starts the game's loading state.
 */
#pragma once

#include "engine/assets/Assets.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/EventSystem.h"
#include "game/board/BoardFixture.h"
#include "game/board/hud/GameBubbleNotificationManager.h"
#include "game/board/hud/GameUIManager.h"
#include "game/board/hud/LobbyView.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "ui/core/InputManager.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/core/UINotificationManager.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

// The offline game's turn with the lobby around it.
struct LobbyFixture : BoardFixture {
    LobbyFixture()
    {
        // The views are registered first, because the next line loads one of them by its name.
        AddBoardViews(Views::Get());
        board = Assets::Load<ViewTemplate>("Board")->Instantiate<BoardView>();
        context.Install(board);
        context.Install<GameBoardManager>();
        context.Install<GameCameraManager>();
        context.Install<InputManager>();
        context.Install<UILinkStorageManager>();
        context.Install<UINotificationManager>();
        AddToast(Views::Get());
        context.Install<SpriteManager>();
        AddLobby(Get<ModuleManager>());
        lobby = ShowLobby(Get<UILayers>());
        // The lobby has to be in the context before the manager that works on it is installed and
        // set up.
        context.Install(lobby);
        context.Install<GameUIManager>();
        SceneObject::Create("events")->Add<EventSystem>();
        Get<GameUIManager>().InitGameUI();
        // Comes last, so that whatever reacts to the state finds the board and the lobby in place.
        states->SwitchToState(GameState::Load);
    }

    Ref<BoardView> board;
    // Uses the runtime of the base, which is complete before this member is made. The two views
    // around it stay empty until the constructor fills them.
    TestDriver player{runtime};
    Ref<LobbyView> lobby;
};

}
