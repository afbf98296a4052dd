#include "start/MainScene.h"

#include "app/AppExtension.h"
#include "app/Version.h"
#include "app/states/AppStateManager.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "engine/net/Url.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/EventSystem.h"
#include "framework/start/EngineStartBehaviour.h"
#include "game/board/BoardExtension.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/cells/MiniGames.h"
#include "game/lobby/GameUIManager.h"
#include "game/lobby/LobbyView.h"
#include "game/settings/SettingsWindow.h"
#include "sdk/start/KitExtension.h"
#include "server/RpcManager.h"
#include "server/ServerExtension.h"
#include "start/ApplicationReloadManager.h"
#include "start/ConnectionErrorGameManager.h"
#include "start/DeviceButtonManager.h"
#include "start/MaintenanceManager.h"
#include "start/states/AppStates.h"
#include "ui/UIExtension.h"
#include "ui/core/AppView.h"

namespace Game {

namespace {

// Without what a friend or a mail has put into it.
void LogLink(const std::string& link)
{
    Log::Info(LogChannel::Core, "opened through a link to {}", HostOf(link));
}

// Puts the game together.
class GameStartBehaviour : public EngineStartBehaviour {
    void OnCreate() override
    {
        Log::Info(LogChannel::Core, "ApplicationVersion: {}", GetVersion());
        if (!App::LastLink().empty())
            LogLink(App::LastLink());
        App::LINK_ACTIVATED.Add(this, LogLink);

        App::Pace() = {.framesPerSecond = Device::Facts().memoryMegabytes <= 1024 ? 30 : 60,
            .verticalSync = 0,
            .keepsScreenOn = true};
        EngineStartBehaviour::OnCreate();
    }

    // Later ones may use those before them from their first moment on.
    void PreinitializeContext() override
    {
        Context->Install<KitExtension>();
        Context->Install<ServerExtension>();
        Context->Install<AppExtension>();
        Context->Install<MaintenanceManager>();
        Context->Install<ConnectionErrorGameManager>();
        Context->Install<UIExtension>();
        Context->Install<BoardExtension>();
        Context->Install<ApplicationReloadManager>();
    }

    // Views speak the player's language, so they are made when that is known.
    void PostInitializeContext() override
    {
        AddBoardViews(Views::Get());
        Context->Install(Assets::Load<ViewTemplate>("Board")->Instantiate<BoardView>());
        Context->Install<GameBoardManager>();
        Context->Install<GameCameraManager>();

        auto& modules = *Context->Get<ModuleManager>();
        for (auto add : {AddLobby, AddMiniGames, AddSettingsWindow})
            add(modules);
        Context->Install(ShowLobby(*Context->Get<UILayers>()));
        Context->Install<GameUIManager>();
        Context->Install<DeviceButtonManager>();

        auto& states = *Context->Get<AppStateManager>();
        for (auto add : {AddStartingStates, AddPlayingStates, AddTroubleStates})
            add(states);
    }

    void OnStart() override
    {
        bool isOnline = Context->Get<RpcManager>()->Settings.Online;
        Context->Get<AppStateManager>()->SwitchToState(isOnline ? AppState::ATT : AppState::OfflineGame);
    }
};

}

void BuildMainScene()
{
    auto start = SceneObject::Create("start");
    start->Add<EventSystem>();
    start->Add<AppView>();
    start->Add<GameStartBehaviour>();
}

}
