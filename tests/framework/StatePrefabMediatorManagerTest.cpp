/*
 * Maps mediators with their views to states and walks through these states, checking what the HUD
 * layer shows and which mediators still live. The fixture builds a context with the layers and the
 * manager; Map binds the dice view to the lobby, and Enter switches the state, runs a frame and
 * returns the visible view. The mediators keep track of their calls, and RestlessMediator lets a
 * test step in while the manager is handing out views.
 */
#include "framework/views/StatePrefabMediatorManager.h"

#include "engine/Runtime.h"
#include "framework/GameContext.h"

using namespace ZandorraSDK;

namespace {

const State lobby("lobby", 1);
// A child of the lobby, so what is mapped to the lobby shows here too.
const State shop("shop", 2, &lobby);
const State board("board", 3);
const State tutorial("tutorial", 4);

struct DiceView : Component {};

class DiceMediator : public Tracked, public IHUDMediator<DiceView> {
public:
    ~DiceMediator() override { ++gone; }
    void Mediate() override { ++mediated; }
    void UnMediate() override { --mediated; }

    void Show() override { story += "show "; }
    // Target must still be set here: hiding has to come before the view is taken away.
    void Hide() override { story += Target ? "hide " : "too late "; }

    int mediated = 0;
    std::string story;
    inline static int gone = 0;
};

// Brings something along that shows on the board.
class LobbyMediator : public Tracked, public Injectable, public IMediator<DiceView> {
public:
    // Runs while the manager is still entering the lobby, so its mappings grow in the middle of
    // that.
    void Mediate() override { _hud->Map<DiceMediator, DiceView>("Dice", StateAction::None, {board}); }
    void UnMediate() override {}

private:
    Inject<StatePrefabMediatorManager> _hud{this};
};

// Does something else before its view is all there.
class RestlessMediator : public DiceMediator {
public:
    void Mediate() override
    {
        DiceMediator::Mediate();
        onMediate();
    }
    // Static, because tests set it before the mediator exists. It keeps its value from one test to
    // the next, and calling it while empty would throw.
    inline static std::function<void()> onMediate;
};

class StatePrefabMediatorManagerTest : public testing::Test {
protected:
    StatePrefabMediatorManagerTest()
    {
        context.Install<UILayers>(SceneObject::Create("app")->Add<UILayers>());
        context.Install<StatePrefabMediatorManager>();
        context.Initialize();
        DiceMediator::gone = 0;
    }

    void Map(StateAction action, std::vector<State> unloadStates = {})
    {
        auto& hud = *context.Get<StatePrefabMediatorManager>();
        hud.Map<DiceMediator, DiceView>("Dice", action, {lobby}, std::move(unloadStates));
    }

    // The view that shows in this state, if there is one.
    Ref<SceneObject> Enter(const State& state)
    {
        context.Get<StateDispatcher>()->SetCurrent(state);
        runtime.Step(0.1f);
        UICanvasLayer layer = context.Get<UILayers>()->GetLayer(UILayer::HUD);
        // With more than one view left, child 0 might not be the one that counts.
        EXPECT_LE(layer.Count(), 1);
        Ref<SceneObject> view = layer.GetCanvas()->Object()->ChildAt(0);
        return view && view->IsActive() ? view : nullptr;
    }

    Runtime runtime{{.manual = true}};
    GameContext context;
};

}

TEST_F(StatePrefabMediatorManagerTest, AViewShowsInItsStateAndInTheSpecialCases)
{
    Map(StateAction::DeactiveInAnotherState);
    EXPECT_FALSE(Enter(board));
    Ref<SceneObject> view = Enter(shop);
    EXPECT_TRUE(view);
    EXPECT_EQ(Enter(lobby), view);
    EXPECT_FALSE(Enter(board));
    EXPECT_EQ(Enter(lobby), view);

    auto* mediator = context.Get<MediatorContext>()->Get<DiceMediator>();
    EXPECT_EQ(mediator->Target->Object(), view);
    // One show for shop and lobby together, as moving between them leaves the view alone.
    EXPECT_EQ(mediator->story, "show hide show ");
}

TEST_F(StatePrefabMediatorManagerTest, ElsewhereItGoesWithOrWithoutItsMediator)
{
    Map(StateAction::UnMediateInAnotherState);
    EXPECT_TRUE(Enter(lobby));
    Ref<DiceMediator> mediator = context.Get<MediatorContext>()->Get<DiceMediator>();
    EXPECT_FALSE(Enter(board));
    EXPECT_EQ(mediator->mediated, 0);
    EXPECT_FALSE(mediator->Target);
    EXPECT_EQ(mediator->story, "show hide ");
    EXPECT_TRUE(Enter(lobby));
    EXPECT_EQ(mediator->mediated, 1);

    Map(StateAction::UnloadInAnotherState);
    // Mapping the same mediator again frees the old one, although the local Ref still refers to
    // it.
    EXPECT_EQ(DiceMediator::gone, 1);
    EXPECT_FALSE(Enter(board));
    EXPECT_TRUE(Enter(lobby));
    EXPECT_FALSE(Enter(board));
    // Two and not three: the second Map came while the lobby was already current and made no
    // mediator until the lobby was entered anew.
    EXPECT_EQ(DiceMediator::gone, 2);
}

TEST_F(StatePrefabMediatorManagerTest, AnUnloadStateTakesEvenWhatWouldStay)
{
    Map(StateAction::None, {tutorial});
    EXPECT_TRUE(Enter(lobby));
    // With None the view stays on the board; it takes the tutorial to unload it.
    EXPECT_TRUE(Enter(board));
    EXPECT_FALSE(Enter(tutorial));
    EXPECT_EQ(DiceMediator::gone, 1);
}

TEST_F(StatePrefabMediatorManagerTest, AMediatorMayMapMoreWhileItGetsItsView)
{
    auto& hud = *context.Get<StatePrefabMediatorManager>();
    hud.Map<LobbyMediator, DiceView>("Lobby", StateAction::UnloadInAnotherState, {lobby});
    EXPECT_TRUE(Enter(lobby));
    EXPECT_TRUE(Enter(board));
    EXPECT_EQ(context.Get<MediatorContext>()->Get<DiceMediator>()->mediated, 1);
}

TEST_F(StatePrefabMediatorManagerTest, AMediatorMayLeaveTheStateWhileItGetsItsView)
{
    auto& hud = *context.Get<StatePrefabMediatorManager>();
    hud.Map<RestlessMediator, DiceView>("Restless", StateAction::UnMediateInAnotherState, {lobby});
    Map(StateAction::UnloadInAnotherState);
    RestlessMediator::onMediate = [&] { context.Get<StateDispatcher>()->SetCurrent(board); };
    context.Get<StateDispatcher>()->SetCurrent(lobby);
    // Restless moved on to the board during its own Mediate, so neither its view nor the dice may
    // be left over from the lobby.
    EXPECT_EQ(context.Get<UILayers>()->GetLayer(UILayer::HUD).Count(), 0);

    RestlessMediator::onMediate = [] {};
    context.Get<StateDispatcher>()->SetCurrent(lobby);
    EXPECT_EQ(context.Get<UILayers>()->GetLayer(UILayer::HUD).Count(), 2);
}

TEST_F(StatePrefabMediatorManagerTest, AMediatorThatFailsCostsTheOthersNothing)
{
    auto& hud = *context.Get<StatePrefabMediatorManager>();
    hud.Map<RestlessMediator, DiceView>("Restless", StateAction::UnloadInAnotherState, {lobby});
    Map(StateAction::UnloadInAnotherState);
    RestlessMediator::onMediate = [] { throw std::runtime_error("no luck"); };
    context.Get<StateDispatcher>()->SetCurrent(lobby);
    // Even the failed one keeps its view, so both are counted.
    EXPECT_EQ(context.Get<UILayers>()->GetLayer(UILayer::HUD).Count(), 2);
}

TEST_F(StatePrefabMediatorManagerTest, AMediatorMayEndTheGame)
{
    auto& hud = *context.Get<StatePrefabMediatorManager>();
    hud.Map<RestlessMediator, DiceView>("Restless", StateAction::UnloadInAnotherState, {lobby});
    Map(StateAction::UnloadInAnotherState);
    // There is nothing to compare afterwards: SetCurrent only has to return although the context
    // was disposed in the middle of it.
    RestlessMediator::onMediate = [&] { context.Dispose(); };
    context.Get<StateDispatcher>()->SetCurrent(lobby);
}
