#pragma once

#include "app/AppExtension.h"
#include "app/PlayerModel.h"
#include "app/states/AppStateManager.h"
#include "engine/Runtime.h"
#include "engine/platform/TemporaryRoot.h"
#include "framework/GameContext.h"
#include "framework/application/TimerManager.h"
#include "game/board/BoardExtension.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "sdk/start/KitExtension.h"
#include "server/ServerExtension.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSettingsManager.h"
#include "server/states/GameStorageManager.h"
#include "ui/windows/WindowsManager.h"

#include <gmock/gmock.h>

namespace Game {

// The offline game's turn, without a picture of it.
struct BoardFixture : testing::Test {
    BoardFixture()
    {
        context.Install<KitExtension>();
        context.Install<AppExtension>();
        context.Install<ServerExtension>();
        context.Install<BoardExtension>();
        context.Install<ModuleManager>();
        context.Install<UILayers>(SceneObject::Create("ui")->Add<UILayers>());
        context.Install<WindowsManager>();
        context.Initialize();

        Get<GameSettingsManager>().ReadLocal();
        Load<Board::GameState>(Get<GamePlayManager>(), StateFile::Game);
        Load<Board::DicesState>(Get<GameDiceProgressManager>(), StateFile::Dices);
        Get<GamePlayManager>().InitGame();
        Get<GameDiceProgressManager>().InitDices();
        states = context.Get<GameStateManager>();
        states->SwitchToState(GameState::Load);
    }

    template <class T> T& Get() { return *context.Get<T>(); }
    template <class State> void Load(IStateKeeper<State>& keeper, StateFile file)
    {
        keeper.SetState(*Get<GameStorageManager>().Read<State>(file));
    }

    void Seconds(double seconds)
    {
        for (double time = 0; time < seconds; time += 0.05) {
            runtime.Step(0.05);
            Get<ITick>().TICK.Invoke();
        }
    }

    Engine::TemporaryRoot root;
    Engine::Runtime runtime{{.manual = true, .root = root.path}};
    GameContext context;
    Ref<GameStateManager> states;
};

}
