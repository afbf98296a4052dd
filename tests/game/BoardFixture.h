#pragma once

#include "app/AppExtension.h"
#include "app/PlayerModel.h"
#include "app/states/AppStateManager.h"
#include "engine/Runtime.h"
#include "engine/assets/Assets.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/EventSystem.h"
#include "framework/GameContext.h"
#include "framework/start/EngineStartBehaviour.h"
#include "game/Game.h"
#include "game/SkipTutorials.h"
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

// The offline game with its board and lobby, waiting for the player. It has no features but those that are added.
struct BoardFixture : testing::Test {
    // `queueSettings` tell which windows open by themselves: none by default, those of the game if it is
    // nullptr. `folder` holds the progress of an earlier game. The default experience has opened bets and
    // automatic play.
    explicit BoardFixture(const char* queueSettings = "{}", std::string folder = {}, int32_t experience = 10,
        std::function<void(IContext& game)> addFeatures = {})
        : root(std::move(folder))
    {
        Assets::Add("game/profile-state",
            [=] { return std::make_unique<TextAsset>(fmt::format(R"({{"Experience":{}}})", experience)); });
        if (queueSettings)
            Assets::Add("WindowQueueSettings", [=] { return std::make_unique<TextAsset>(queueSettings); });
        SkipTutorials();
        context.Install<KitExtension>();
        context.Install<ServerExtension>();
        context.Install<AppExtension>();
        context.Install<UIExtension>();
        context.Install<GameExtension>();
        if (addFeatures)
            addFeatures(context);
        Ref<SceneObject> app = SceneObject::Create("app");
        app->Add<EventSystem>();
        context.Install<UILayers>(app->Add<AppView>());
        context.Initialize();
        context.GetInjector().Inject(*app->Add<EngineTickBehaviour>());

        ShowGame(context);
        states = context.Get<GameStateManager>();
        board = context.Get<GameBoardManager>();
        view = context.Get<BoardView>();
        lobby = context.Get<LobbyView>();

        Get<GameSettingsManager>().ReadLocal();
        Get<GameStorageManager>().Restore();
        Get<GameStorageManager>().Begin();
        Get<GameUIManager>().InitGameUI();
        states->SwitchToState(GameState::Load);
        Seconds(2);
    }

    template <class T> T& Get() { return *context.Get<T>(); }

    // Closes each window as soon as it opens, so that the turns go on.
    void SkipGames()
    {
        Get<WindowsManager>().OPEN.Add(
            &context, [this](WindowId id, const AnyWindowData&) { Get<WindowsManager>().Close(id); });
    }

    void Seconds(double seconds, float frame = 0.05f)
    {
        for (double time = 0; time < seconds; time += frame)
            runtime.Step(frame);
    }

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
