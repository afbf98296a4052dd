/*
 * Builds the start scene and starts the program in it. ShowPreviewScene registers the views and
 * the scene; loading it creates the camera, the board and an object with PreviewStart. That
 * behaviour first installs the modules and managers in the context, then places and binds the HUD,
 * and connects to the servers if there is a settings file.
 */
#include "preview/PreviewScene.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "engine/platform/App.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/EventSystem.h"
#include "framework/actions/ActionManager.h"
#include "framework/log/Log.h"
#include "framework/start/EngineStartBehaviour.h"
#include "preview/AskPopup.h"
#include "preview/BoardTemplates.h"
#include "preview/BoardView.h"
#include "preview/Hud.h"
#include "preview/MissionsWindow.h"
#include "preview/RewardPopup.h"
#include "preview/ShopWindow.h"
#include "preview/Town.h"
#include "sdk/gameservices/GamesManagementService.h"
#include "sdk/start/Initializer.h"
#include "sdk/start/KitExtension.h"
#include "server/ConnectServer.h"
#include "server/RpcManager.h"
#include "server/ServerExtension.h"
#include "ui/windows/WindowsManager.h"

namespace Preview {

namespace {

class PreviewStart : public EngineStartBehaviour {
    void PreinitializeContext() override
    {
        // The windows and the HUD are added to one shared container, which PostInitializeContext
        // takes from the context again to bind the HUD.
        auto modules = std::make_shared<ModuleManager>();
        AddHud(*modules);
        AddAskPopup(*modules);
        AddMissionsWindow(*modules);
        AddRewardPopup(*modules);
        AddShopWindow(*modules);
        Context->Install(modules);
        Context->Install<WindowsManager>();
        Context->Install<Town>();
        // Looks the board up in the scene, so it has to exist by now. BuildPreviewScene creates it
        // before it adds PreviewStart.
        Context->Install(FindAnywhere<BoardView>());
        Context->Install<ActionManager>();
        Context->Install<KitExtension>();
        Context->Install<ServerExtension>();
    }

    void PostInitializeContext() override
    {
        auto canvas = Context->Get<UILayers>()->GetLayer(UILayer::HUD).GetCanvas();
        auto hud = Assets::Load<ViewTemplate>("Hud")->Instantiate<ModuleContainer>(canvas->Object());
        hud->Bind(*Context->Get<ModuleManager>());
        // An empty path skips the connection, and the scene runs without servers.
        if (!App::SettingsFile().empty())
            Start(Connect());
    }

    // To the servers that the command line names. The log tells how each service has started and what was
    // fetched.
    Routine Connect()
    {
        // Logging is set up before the first step, so that Init and Fetch already write to these
        // channels.
        Log::SetLoggerDebugType(LoggerDebugType::EngineConsole);
        Log::Channels = {LogChannel::Zandorra, LogChannel::Game};
        Log::UpdateChannels();
        // The steps wait for each other: Fetch begins when Init has finished, and the game's own
        // connection is added last.
        co_await Context->Get<Initializer>()->Init();
        co_await Context->Get<Initializer>()->Fetch();
        Context->Get<GamesManagementService>()->Init();
        // Without the Online setting the services are still initialized and fetched, but no
        // ConnectServer action is added.
        if (Context->Get<RpcManager>()->Settings.Online)
            Context->Get<ActionManager>()->AddAction<ConnectServer>();
    }
};

void BuildPreviewScene()
{
    AddBoardCamera();
    Assets::Load<ViewTemplate>("Board")->Instantiate<BoardView>();
    auto start = SceneObject::Create("start");
    start->Add<EventSystem>();
    start->Add<PreviewStart>();
}

}

void ShowPreviewScene()
{
    // The scene's builder loads its templates by name, so the views are registered before the
    // scene is loaded.
    AddBoardViews(Views::Get());
    Scenes::Add("start", BuildPreviewScene);
    Scenes::Load("start");
}

}
