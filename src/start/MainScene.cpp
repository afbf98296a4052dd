/*
 * Builds the main scene: a start object with input, view and the behaviour that puts the game
 * together. GameStartBehaviour makes a GameContext on top of the kit's context, installs the
 * extensions and managers, adds the app states and switches to the first one. Kit holds its
 * context in an object of its own that stays when scenes change, so a restart builds a new game on
 * the same kit.
 */
#include "start/MainScene.h"

#include "app/AppExtension.h"
#include "app/states/AppStateManager.h"
#include "engine/net/Url.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/EventSystem.h"
#include "features/Features.h"
#include "framework/application/Version.h"
#include "framework/start/EngineStartBehaviour.h"
#include "game/Game.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/start/KitExtension.h"
#include "server/RpcManager.h"
#include "server/ServerExtension.h"
#include "start/ApplicationReloadManager.h"
#include "start/ConnectionErrorGameManager.h"
#include "start/MaintenanceManager.h"
#include "start/states/AppStates.h"
#include "ui/UIExtension.h"
#include "ui/core/AppView.h"

namespace Game {

namespace {

// Logs a link without what a friend or a mail has put into it.
void LogLink(const std::string& link)
{
    Log::Info(LogChannel::Core, "opened through a link to {}", HostOf(link));
}

// Keeps the kit, which goes on when the game begins anew, and ends after it. Only another release stage,
// where the players are others, needs another one.
class Kit : public Component {
public:
    static IContext& Get()
    {
        static Ref<Kit> kit;
        bool isProduction = App::Build().stage == ReleaseStage::Production;
        // Only a switch to or from Production counts: Develop to Stage keeps the kit, Stage to
        // Production ends it.
        if (kit && kit->_context->Get<ZandorraSettings>()->IsProduction != isProduction)
            DestroyNow(kit->Object());
        // Holds at the first call and after DestroyNow, which must have emptied `kit` by now;
        // otherwise the old object would be used again.
        if (!kit) {
            kit = SceneObject::Create("kit")->Add<Kit>();
            kit->_context->Get<ZandorraSettings>()->IsProduction = isProduction;
        }
        return *kit->_context;
    }

private:
    void OnCreate() override
    {
        Scenes::KeepAcross(Object());
        _context->Install<KitExtension>();
        _context->Initialize();
    }
    void OnDestroy() override { _context.reset(); }

    std::unique_ptr<Context> _context = std::make_unique<Context>();
};

// Puts the game together.
class GameStartBehaviour : public EngineStartBehaviour {
public:
    using EngineStartBehaviour::Context;

private:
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

    std::unique_ptr<GameContext> ContextFactory() override
    {
        // Asks for the kit anew for each game, so a stage that was changed in the splash scene
        // takes effect here. The game gets a plain pointer, so the kit must outlive it.
        return std::make_unique<GameContext>(&Kit::Get());
    }

    // Later ones may use those before them from their first moment on.
    void PreinitializeContext() override
    {
        Context->Install<ServerExtension>();
        Context->Install<AppExtension>();
        Context->Install<MaintenanceManager>();
        Context->Install<ConnectionErrorGameManager>();
        Context->Install<UIExtension>();
        Context->Install<GameExtension>();
        Context->Install<FeaturesExtension>();
        Context->Install<ApplicationReloadManager>();
    }

    void PostInitializeContext() override
    {
        ShowGame(*Context);
        auto& states = *Context->Get<AppStateManager>();
        // The states have to be added before OnStart switches to one of them.
        for (auto add : {AddStartingStates, AddPlayingStates, AddTroubleStates})
            add(states);
    }

    void OnStart() override
    {
        // Offline, the game goes straight to a state of its own and passes by ATT, where an online
        // start begins.
        bool isOnline = Context->Get<RpcManager>()->Settings.Online;
        Context->Get<AppStateManager>()->SwitchToState(isOnline ? AppState::ATT : AppState::OfflineGame);
    }
};

}

void BuildMainScene(void (*extend)(IContext& game))
{
    auto start = SceneObject::Create("start");
    start->Add<EventSystem>();
    start->Add<AppView>();
    // The context must exist as soon as Add returns, since `extend` gets a reference to it right
    // after.
    Ref<GameStartBehaviour> game = start->Add<GameStartBehaviour>();
    if (extend)
        extend(*game->Context);
}

}
