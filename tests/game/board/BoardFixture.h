/*
 * Builds the whole offline game in its constructor and lets tests drive it by hand. Modules come
 * first, then the scene with board and lobby, then the stored states, and at last the Init calls
 * and the switch to Load; later stages use what earlier ones put into the context. The runtime is
 * manual, so game time passes when Seconds or the test driver steps it.
 */
#pragma once

#include "app/AppExtension.h"
#include "app/PlayerModel.h"
#include "app/states/AppStateManager.h"
#include "engine/Runtime.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/EventSystem.h"
#include "framework/start/EngineStartBehaviour.h"
#include "game/board/BoardExtension.h"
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
#include "game/lobby/GameUIManager.h"
#include "game/lobby/LobbyView.h"
#include "sdk/start/KitExtension.h"
#include "server/ServerExtension.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSettingsManager.h"
#include "server/states/GameStorageManager.h"
#include "ui/UIExtension.h"
#include "ui/core/AppView.h"
#include "ui/windows/WindowsManager.h"

#include <gmock/gmock.h>

namespace Game {

// The offline game with its board and lobby, waiting for the player.
struct BoardFixture : testing::Test {
    BoardFixture()
    {
        context.Install<KitExtension>();
        context.Install<AppExtension>();
        context.Install<ServerExtension>();
        context.Install<BoardExtension>();
        context.Install<UIExtension>();
        Ref<SceneObject> app = SceneObject::Create("app");
        app->Add<EventSystem>();
        context.Install<UILayers>(app->Add<AppView>());
        context.Initialize();
        // The scene makes this component and not the context, so its dependencies are injected by
        // hand, after Initialize.
        context.GetInjector().Inject(*app->Add<EngineTickBehaviour>());

        AddBoardViews(Views::Get());
        view = Assets::Load<ViewTemplate>("Board")->Instantiate<BoardView>();
        context.Install(view);
        context.Install<GameBoardManager>();
        context.Install<GameCameraManager>();
        AddLobby(Get<ModuleManager>());
        lobby = ShowLobby(Get<UILayers>());
        context.Install(lobby);
        context.Install<GameUIManager>();

        Get<GameSettingsManager>().ReadLocal();
        Load<Board::GameState>(Get<GamePlayManager>(), StateFile::Game);
        Load<Board::DicesState>(Get<GameDiceProgressManager>(), StateFile::Dices);
        Load<Board::CommunityChestState>(Get<GameCommunityChestManager>(), StateFile::CommunityChest);
        // The inventory takes the bare items and not the stored record, so Load can't serve here.
        Get<InventoryManager>().SetState(
            Get<GameStorageManager>().Read<StoredInventory>(StateFile::Inventory)->Items);
        // The Init calls work on the states set above, so they come after all four of them.
        Get<GamePlayManager>().InitGame();
        Get<GameDiceProgressManager>().InitDices();
        Get<GameCommunityChestManager>().InitChest();
        Get<GameUIManager>().InitGameUI();
        states = context.Get<GameStateManager>();
        board = context.Get<GameBoardManager>();
        states->SwitchToState(GameState::Load);
        // Gives Load 40 frames to end, so that a test starts with a board that waits.
        Seconds(2);
    }

    template <class T> T& Get() { return *context.Get<T>(); }
    template <class State> void Load(IStateKeeper<State>& keeper, StateFile file)
    {
        keeper.SetState(*Get<GameStorageManager>().Read<State>(file));
    }

    // The turns go on as if the player had closed them at once.
    void SkipGames()
    {
        // Closes a window from within its own opening; one that was open before this call stays.
        Get<WindowsManager>().OPEN.Add(
            &context, [this](WindowId id, const AnyWindowData&) { Get<WindowsManager>().Close(id); });
    }

    void Seconds(double seconds, float frame = 0.05f)
    {
        // Rounds up to whole frames: 0.12 seconds at 0.05 make three steps. Big frames make long
        // waits cheap.
        for (double time = 0; time < seconds; time += frame)
            runtime.Step(frame);
    }

    // The order of these members matters: the runtime takes its path from root, and the driver
    // refers to the runtime. As members are destroyed in reverse, the context goes before the
    // runtime and the folder goes last.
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
