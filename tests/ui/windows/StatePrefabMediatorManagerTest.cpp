/*
 * Checks when a view mapped to a state is made, shown, hidden and destroyed. The view and its
 * mediator write their calls into one shared story, and Enter() adds a bar after each state. The
 * tests compare the whole string, so the order of the calls counts too.
 */
#include "ui/windows/StatePrefabMediatorManager.h"

#include "ui/UITest.h"

using namespace Game;

namespace {

struct Weather : State {
    using State::State;
};
// storm has rain as its parent, so a view mapped to rain is wanted in storm as well.
constexpr Weather sun{"sun", 1}, rain{"rain", 2}, storm{"storm", 3, &rain}, night{"night", 4};

std::string story;

class UmbrellaView : public Component {
    void OnCreate() override { story += "made "; }
    void OnDestroy() override { story += "gone "; }
};

class UmbrellaMediator : public StateMediator<UmbrellaView> {
    void Bind() override { story += fmt::format("bound{} ", ++_times); }
    void Show() override { story += "shown "; }
    void Hide() override { story += "hidden "; }

    // Tells a kept mediator from a new one: bound2 is the same object bound again, bound1 a fresh
    // one.
    int32_t _times = 0;
};

struct StateViewsTest : UITest {
    using Action = StatePrefabMediatorManager::StateAction;

    void Map(Action action)
    {
        Views::Get().Add<UmbrellaView>("UmbrellaView", [](Build&) {});
        Get<StatePrefabMediatorManager>().Map<UmbrellaMediator>(
            {.PrefabPath = "UmbrellaView", .StateAction = action, .States = {rain}, .UnloadStates = {night}});
    }

    std::string Enter(std::initializer_list<State> states)
    {
        story.clear();
        for (const State& state : states) {
            Get<StateDispatcher>().SetCurrent(state);
            runtime.Step(0);
            story += "| ";
        }
        return story;
    }
};

}

TEST_F(StateViewsTest, AViewIsThereInTheStatesThatWantIt)
{
    Map(Action::DeactiveInAnotherState);
    EXPECT_EQ(Enter({sun, rain, storm, sun, storm, night}),
        "| made bound1 shown | | hidden | shown | hidden gone | ");
}

TEST_F(StateViewsTest, AViewGoesAloneOrWithItsMediator)
{
    Map(Action::UnMediateInAnotherState);
    // The view is made anew after sun, but its mediator was kept. Entering night, an unload state,
    // drops the mediator too, so the count starts at 1 again.
    EXPECT_EQ(Enter({rain, sun, rain}), "made bound1 shown | hidden gone | made bound2 shown | ");
    EXPECT_EQ(Enter({night, rain}), "hidden gone | made bound1 shown | ");
}

TEST_F(StateViewsTest, AViewMayStay)
{
    Map(Action::None);
    EXPECT_EQ(Enter({rain, sun, rain}), "made bound1 shown | | | ");
}
