/*
 * Checks that the driver presses, by name or by shown text, what a finger could really reach, and
 * that its waiting moves time on. UiTest supplies the driver, the canvas and the event system for
 * the first two tests, and the last one builds a runtime whose clock runs by itself.
 */
#include "engine/testing/TestDriver.h"

#include "base/Time.h"
#include "engine/platform/App.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiTest.h"

#include <gmock/gmock.h>

using namespace Engine;

using TestDriverTest = UiTest;

TEST_F(TestDriverTest, PressesOnlyWhatAFingerReaches)
{
    int clicks = 0;
    auto button = AddGraphic("play", {0, 0}, {300, 100})->Object()->Add<Button>();
    button->CLICKED.Add(button.Get(), [&] { ++clicks; });
    auto caption = Add<Text>("caption", {0, 0}, {300, 100}, button->Object());
    caption->SetText("<b>PLAY</b>");

    EXPECT_TRUE(driver.Press("play"));
    EXPECT_TRUE(driver.Press("PLAY"));
    EXPECT_FALSE(driver.Press("nothing"));
    // The visible text comes without its markup, while the dump of the tree keeps it as it was
    // set.
    EXPECT_EQ(driver.VisibleTexts(), std::vector<std::string>{"PLAY"});
    EXPECT_THAT(driver.DumpTree(), testing::HasSubstr("text=\"<b>PLAY</b>\""));

    auto row = Add<LayoutRect>("row", {0, 0}, {900, 100});
    button->Object()->SetParent(row->Object());
    // The row draws nothing itself. The press lands on the button inside it and counts as a click.
    EXPECT_TRUE(driver.Press("row"));

    auto window = AddGraphic("window", {0, 0}, {1000, 1000});
    EXPECT_FALSE(driver.Press("play"));
    Destroy(window->Object());
    // Destroy takes effect with a step, and until then the window would still cover the button.
    driver.Steps();
    EXPECT_TRUE(driver.Press("play"));
    SetActive(button, false);
    EXPECT_FALSE(driver.Press("PLAY"));
    // One click for each press that returned true: "play", "PLAY", "row" and "play" again.
    EXPECT_EQ(clicks, 4);

    SetActive(button, true);
    DestroyNow(events->Object());
    EXPECT_FALSE(driver.Press("play")) << "nobody would hear of it";
}

TEST_F(TestDriverTest, TimePassesWhileTheProgramSleeps)
{
    App::InjectPause(true);
    EXPECT_FALSE(driver.Until([] { return false; }, 300));
    App::InjectPause(false);
    // The 300 seconds are passed by stepping, not by really waiting.
    EXPECT_NEAR(Time::RealSinceStart(), 300, 0.1);
    EXPECT_EQ(Time::Now(), 0); // the game's own clock stands still
}

TEST(TestDriver, WaitsForARunningClock)
{
    TemporaryRoot root;
    Runtime runtime({.root = root.path});
    double start = Time::RealSinceStart();
    // This runtime isn't manual, so Until has to let real time go by before it gives up.
    EXPECT_FALSE(TestDriver(runtime).Until([] { return false; }, 0.1f));
    EXPECT_GE(Time::RealSinceStart() - start, 0.1f);
}
