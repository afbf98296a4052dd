/*
 * Builds an offline game for tests: it puts assets in place, installs the extensions, initializes
 * the context and then starts the game up to its board. The assets come before the extensions, and
 * the stored progress is restored before the switch to Load. After that, Seconds moves time on in
 * fixed frames.
 */
#include "game/BoardFixture.h"

#include "app/AppExtension.h"
#include "engine/assets/Assets.h"
#include "engine/ui/EventSystem.h"
#include "framework/start/EngineStartBehaviour.h"
#include "game/Game.h"
#include "game/SkipTutorials.h"
#include "game/lobby/GameUIManager.h"
#include "sdk/start/KitExtension.h"
#include "server/ServerExtension.h"
#include "server/settings/GameSettingsManager.h"
#include "server/states/GameStorageManager.h"
#include "ui/UIExtension.h"
#include "ui/core/AppView.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

BoardFixture::BoardFixture(const char* queueSettings, std::string folder, int32_t experience)
    : root(std::move(folder))
{
    // Doubled braces stand for single ones in the format: an experience of 10 gives
    // {"Experience":10}.
    Assets::Add("game/profile-state",
        [=] { return std::make_unique<TextAsset>(fmt::format(R"({{"Experience":{}}})", experience)); });
    // Only the pointer is captured, so the text must live for as long as the asset may be loaded.
    if (queueSettings)
        Assets::Add("WindowQueueSettings", [=] { return std::make_unique<TextAsset>(queueSettings); });
    SkipTutorials();
    context.Install<KitExtension>();
    context.Install<ServerExtension>();
    context.Install<AppExtension>();
    context.Install<UIExtension>();
    context.Install<GameExtension>();
    Ref<SceneObject> app = SceneObject::Create("app");
    app->Add<EventSystem>();
    context.Install<UILayers>(app->Add<AppView>());
    context.Initialize();
    // Added after Initialize, so it gets its dependencies by hand.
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

void BoardFixture::SkipGames()
{
    Get<WindowsManager>().OPEN.Add(
        &context, [this](WindowId id, const AnyWindowData&) { Get<WindowsManager>().Close(id); });
}

void BoardFixture::Seconds(double seconds, float frame)
{
    // The last frame may run past the end; 2 seconds in frames of 0.05 make 40 steps. A frame of 0
    // would never end.
    for (double time = 0; time < seconds; time += frame)
        runtime.Step(frame);
}

}
