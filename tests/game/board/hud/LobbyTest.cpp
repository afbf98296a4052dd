/*
 * Checks the lobby alone, without a board or a turn: rewards have to fly to their counter, and the
 * views have to pass on several sizes of screen. The fixture installs just the modules, the
 * layers, the lobby and two managers. Time moves only when a test steps it, so the pieces in
 * flight can be counted at a given step.
 */
#include "game/board/hud/FlyRewardsAction.h"
#include "game/board/hud/GameUIManager.h"

#include "engine/Runtime.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/testing/TestDriver.h"
#include "engine/testing/ViewCheck.h"
#include "engine/ui/EventSystem.h"
#include "framework/GameContext.h"
#include "framework/actions/ActionManager.h"

#include <gmock/gmock.h>

using namespace Game;
using testing::IsEmpty;

namespace {

class LobbyTest : public testing::Test {
protected:
    void SetUp() override
    {
        auto modules = std::make_shared<ModuleManager>();
        AddLobby(*modules);
        context.Install(modules);
        auto layers = SceneObject::Create("ui")->Add<UILayers>();
        context.Install(layers);
        lobby = ShowLobby(*layers);
        context.Install(lobby);
        context.Install<ActionManager>();
        context.Install<GameUIManager>();
        // Follows the last Install and precedes InitGameUI, which needs managers that are
        // initialised.
        context.Initialize();
        SceneObject::Create("events")->Add<EventSystem>();
        context.Get<GameUIManager>()->InitGameUI();
    }

    // Declared first, because the driver below refers to it, and so it is also destroyed last. The
    // fixed seed keeps the flight the same in each run.
    Runtime runtime{{.manual = true, .seed = 1}};
    TestDriver player{runtime};
    GameContext context;
    Ref<LobbyView> lobby;
};

}

TEST_F(LobbyTest, RewardsFlyToTheirCounter)
{
    int finished = 0;
    auto actions = context.Get<ActionManager>();
    // The amount is beyond the 2,147,483,647 that 32 bits can hold, so it would show if it were
    // narrowed on its way.
    auto flight = std::make_shared<FlyRewardsAction>(RewardFlight{.Amount = 3'000'000'000,
        .Type = ItemType::Money,
        .Start = lobby->playButton->GetTransform(),
        .OnFinish = [&] { ++finished; }});
    actions->AddAction(flight);
    // The flying pieces are children of the popup layer, which holds nothing else here.
    auto pieces = [&] { return context.Get<UILayers>()->GetLayer(UILayer::POPUP).Count(); };
    player.Steps(80);
    EXPECT_EQ(pieces(), 55);
    player.Steps(200);
    EXPECT_EQ(pieces(), 0);
    // Called once for the whole flight and not for each of its 55 pieces.
    EXPECT_EQ(finished, 1);
}

TEST(LobbyViews, CanBeUsedOnEveryScreen)
{
    TemporaryRoot root;
    for (Vec2 size : {Vec2(720, 1280), Vec2(1080, 2400), Vec2(1536, 2048), Vec2(1600, 900)}) {
        // The size is given when a runtime is made, so each screen gets a new one and its own
        // modules.
        Runtime runtime({.manual = true, .width = int32_t(size.x), .height = int32_t(size.y)});
        ModuleManager modules;
        AddLobby(modules);
        // An empty list of complaints is a pass. The size's width tells which screen has failed.
        EXPECT_THAT(CheckViews(runtime, root.path + "/views.png"), IsEmpty()) << size.x;
    }
}
