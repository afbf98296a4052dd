/*
 * Runs small state actions that append to a shared string, so the exact order of calls can be
 * compared as text. A switch disposes the running action before the next one's Do, with events
 * around both. The tests cover plain switches, switches made from within an action or a listener,
 * and the final Restart state.
 */
#include "app/states/AppStateManager.h"
#include "engine/Runtime.h"
#include "framework/context/Context.h"

#include <gmock/gmock.h>

using namespace Game;

namespace {

// Shared by the actions and the tests, so SetUp clears it before each test.
std::string story;

struct Lobby : StateAction {
    bool Do() override
    {
        story += "lobby";
        // The argument is optional: without one the pointer is null and no number is written.
        if (auto* count = Argument<int32_t>())
            story += fmt::format("({})", *count);
        return false;
    }
    void Dispose() override
    {
        story += " left";
        StateAction::Dispose();
    }
};

// Decides at once where to go.
struct ConnectServer : StateAction {
    bool Do() override
    {
        story += "connect ";
        // The switch is requested while this action's own Do is still running.
        _states->SwitchToState(AppState::Maintenance);
        return false;
    }
    void Dispose() override { story += "left "; }
    Inject<AppStateManager> _states{this};
};

struct Maintenance : StateAction {
    bool Do() override
    {
        story += "maintenance";
        return true;
    }
};

class StateManagerTest : public testing::Test {
protected:
    void SetUp() override
    {
        story.clear();
        context.Install<ActionManager>();
        context.Install<AppStateManager>();
        context.Initialize();
        states = context.Get<AppStateManager>();
        states->Map<Lobby>(AppState::Lobby);
        states->Map<ConnectServer>(AppState::ConnectServer);
        states->Map<Maintenance>(AppState::Maintenance);
    }

    Runtime runtime{{.manual = true}};
    Context context;
    Ref<AppStateManager> states;
};

}

TEST_F(StateManagerTest, AStateLastsUntilTheNextOne)
{
    states->FINISH_STATE.Add(states, [](AppState state) { story += fmt::format(" -{} ", state.Name()); });
    states->CHANGE_STATE.Add(states, [](AppState state) { story += fmt::format("+{} ", state.Name()); });
    states->START_STATE.Add(states, [](AppState) { story += "!"; });
    states->SwitchToState(AppState::Lobby, 7);
    states->SwitchToState(AppState::Lobby);
    states->SwitchToState(AppState::ATT); // for which nobody has an action
    // Each switch gives the old action's left, FINISH for the old state, CHANGE for the new one,
    // then Do and START. The first has nothing to finish. att has no action, so nothing follows
    // its CHANGE, not even the exclamation mark.
    EXPECT_EQ(story, "+lobby lobby(7)! left -lobby +lobby lobby! left -lobby +att ");
}

TEST_F(StateManagerTest, WhateverSwitchesOnTheWayLeavesOneStateRunning)
{
    states->SwitchToState(AppState::ConnectServer);
    // The first action is disposed before Maintenance runs, although the switch came from inside
    // its Do.
    EXPECT_EQ(story, "connect left maintenance");
    EXPECT_EQ(states->Current(), AppState::Maintenance);

    story.clear();
    states->CHANGE_STATE.Add(states, [this](AppState state) {
        // CHANGE_STATE is raised before the action starts. Switching here means that ConnectServer
        // never runs, so the story holds no connect.
        if (state == AppState::ConnectServer)
            states->SwitchToState(AppState::Lobby);
    });
    states->SwitchToState(AppState::ConnectServer);
    EXPECT_EQ(story, "lobby");
    EXPECT_EQ(states->Current(), AppState::Lobby);
}

TEST_F(StateManagerTest, NothingStopsARestart)
{
    states->SwitchToState(AppState::Restart);
    // Once in Restart, later switches are ignored, including one to Restart itself and one to
    // Lobby, which would otherwise have written to the story.
    for (AppState late : {AppState::ConnectionError, AppState::Restart, AppState::Lobby})
        states->SwitchToState(late);
    EXPECT_EQ(states->Current(), AppState::Restart);
    EXPECT_EQ(story, "");
    context.Dispose();
}
