/*
 * Saves states of a lamp, changes it and applies them again to see which properties come back.
 */
#include "framework/views/StateMachine.h"

#include "engine/ui/Image.h"
#include "engine/ui/UiTest.h"

using namespace ZandorraSDK;

namespace {

class StateMachineTest : public Engine::UiTest {
protected:
    Ref<Image> lamp = Add<Image>("lamp", {}, {100, 100});
    Ref<StateMachine> states = lamp->Object()->Add<StateMachine>();
};

}

TEST_F(StateMachineTest, SwitchesWhatDiffersAndLeavesTheRest)
{
    lamp->SetColor({0, 1, 0});
    states->Save("on");
    lamp->SetColor({1, 0, 0});
    RectOf(*lamp)->SetSizeDelta({50, 50});
    states->Save("off");
    // Set after both saves, so the two states agree on the fill amount and switching leaves 0.25
    // alone.
    lamp->SetFillAmount(0.25f);

    states->ApplyState("on");
    EXPECT_EQ(lamp->GetColor(), Color(0, 1, 0));
    EXPECT_EQ(RectOf(*lamp)->Size(), Vec2(100, 100));
    EXPECT_EQ(lamp->FillAmount(), 0.25f);
    EXPECT_EQ(states->CurrentStateName(), "on");
    // An unknown name changes nothing and does not throw.
    states->ApplyState("unknown");
    EXPECT_EQ(states->CurrentStateName(), "on");

    // The clone brings its states along, but they act on its own image: it turns red while the
    // lamp stays green.
    auto copy = Clone(lamp);
    copy->Object()->Get<StateMachine>()->ApplyState("off");
    EXPECT_EQ(copy->GetColor(), Color(1, 0, 0));
    EXPECT_EQ(lamp->GetColor(), Color(0, 1, 0));

    // Removing the current state applies the one that remains.
    states->RemoveState("on");
    EXPECT_EQ(lamp->GetColor(), Color(1, 0, 0));
    EXPECT_EQ(states->CurrentStateName(), "off");
}

TEST_F(StateMachineTest, AStateMayHideTheObject)
{
    states->Save("shown");
    lamp->Object()->SetActive(false);
    states->Save("hidden");

    auto group = canvas->Object()->Add<StateMachines>();
    group->States.Add(states);
    // Added twice, yet its state names are listed once.
    group->States.Add(states);
    EXPECT_EQ(group->StateNames(), (std::vector<std::string>{"shown", "hidden"}));
    group->Apply("shown");
    EXPECT_TRUE(lamp->Object()->IsActive());
    group->Apply("hidden");
    EXPECT_FALSE(lamp->Object()->IsActive());
}
