#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"

#include <gtest/gtest.h>

namespace Engine {

struct InputTest : testing::Test {
    InputTest() { Input::Reset(); }
    ~InputTest() override { Input::Reset(); }

    static TouchPhase Phase(size_t touch = 0) { return Input::Touches().at(touch).phase; }
};

TEST_F(InputTest, QuickTapIsSeenFromBeginningToEnd)
{
    Input::InjectTouch(0, TouchPhase::Began, {10, 20});
    Input::InjectTouch(0, TouchPhase::Ended, {12, 20});
    Input::InjectTouch(0, TouchPhase::Began, {50, 50});

    Input::BeginFrame();
    EXPECT_EQ(Phase(), TouchPhase::Began);
    EXPECT_TRUE(Input::PrimaryPointer().wentDown && Input::PrimaryPointer().isHeld);

    Input::BeginFrame();
    EXPECT_EQ(Phase(), TouchPhase::Ended);
    EXPECT_TRUE(Input::PrimaryPointer().wentUp && !Input::PrimaryPointer().isHeld);
    EXPECT_EQ(Input::PrimaryPointer().position, Vec2(12, 20));

    Input::BeginFrame();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Phase(), TouchPhase::Began);
    EXPECT_EQ(Input::Touches()[0].position, Vec2(50, 50));
}

TEST_F(InputTest, MovesOfOneFrameAddUp)
{
    Input::InjectTouch(0, TouchPhase::Began, {0, 0});
    Input::BeginFrame();
    Input::InjectTouch(0, TouchPhase::Moved, {3, 0});
    Input::InjectTouch(0, TouchPhase::Moved, {5, 1});
    Input::BeginFrame();
    EXPECT_EQ(Phase(), TouchPhase::Moved);
    EXPECT_EQ(Input::Touches()[0].delta, Vec2(5, 1));

    Input::BeginFrame();
    EXPECT_EQ(Phase(), TouchPhase::Stationary);
    EXPECT_EQ(Input::Touches()[0].delta, Vec2(0, 0));
}

TEST_F(InputTest, SecondFingerCountsOnlyWithMultiTouch)
{
    for (bool multiTouch : {true, false}) {
        Input::Reset();
        Input::SetMultiTouch(multiTouch);
        Input::InjectTouch(1, TouchPhase::Began, {1, 1});
        Input::InjectTouch(2, TouchPhase::Began, {2, 2});
        Input::InjectTouch(2, TouchPhase::Moved, {3, 3});
        Input::BeginFrame();
        EXPECT_EQ(Input::Touches().size(), multiTouch ? 2u : 1u);
        EXPECT_EQ(Input::PrimaryPointer().position, Vec2(1, 1));
    }
}

TEST_F(InputTest, PointerOfAFingerThatCameBackSecondStaysUp)
{
    for (auto [finger, phase] : {std::pair(1, TouchPhase::Began), {2, TouchPhase::Began},
             {1, TouchPhase::Ended}, {1, TouchPhase::Began}, {1, TouchPhase::Ended}}) {
        Input::InjectTouch(finger, phase, {1, 1});
        Input::BeginFrame();
    }
    EXPECT_EQ(Input::Touches().size(), 2u);
    EXPECT_FALSE(Input::PrimaryPointer().wentUp);
}

TEST_F(InputTest, AfterTheLastFingerTheNextOneIsTheFirst)
{
    Input::InjectTouch(1, TouchPhase::Began, {1, 1});
    Input::BeginFrame();
    Input::InjectTouch(1, TouchPhase::Ended, {1, 1});
    Input::InjectTouch(2, TouchPhase::Began, {2, 2});
    Input::BeginFrame();
    EXPECT_TRUE(Input::PrimaryPointer().wentUp);
    Input::BeginFrame();
    EXPECT_TRUE(Input::PrimaryPointer().wentDown);
    EXPECT_EQ(Input::PrimaryPointer().position, Vec2(2, 2));
}

TEST_F(InputTest, KeysAndTextLastAsLongAsTheyShould)
{
    Input::InjectKey(Key::Escape, true);
    Input::InjectKey(Key::Escape, false);
    Input::InjectText("a");
    Input::BeginFrame();
    EXPECT_TRUE(Input::WentDown(Key::Escape) && Input::IsHeld(Key::Escape) && Input::AnyKey() &&
                Input::AnyKeyWentDown());

    Input::BeginFrame();
    EXPECT_FALSE(Input::WentDown(Key::Escape) || Input::IsHeld(Key::Escape) || Input::AnyKey());
    EXPECT_EQ(Input::TypedText(), "a");

    Input::BeginFrame();
    EXPECT_EQ(Input::TypedText(), "");
}

TEST_F(InputTest, BackspaceAndReturnAreTypedInTheirPlace)
{
    Input::InjectText("ab");
    Input::InjectKey(Key::Backspace, true);
    Input::InjectKey(Key::Backspace, true); // it repeats
    Input::InjectText("c");
    Input::InjectKey(Key::Return, true);
    Input::BeginFrame();
    EXPECT_EQ(Input::TypedText(), "ab\b\bc\n");
}

TEST(ScreenTest, IsNeverEmptyAndWhollySafeUntilToldOtherwise)
{
    Screen::Inject(0, -5);
    EXPECT_EQ(Screen::Width(), 1);
    EXPECT_EQ(Screen::Height(), 1);

    Screen::Inject(540, 960);
    EXPECT_EQ(Screen::SafeArea(), (Rect{0, 0, 540, 960}));
    Screen::Reset();
}

}
