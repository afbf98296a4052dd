/*
 * Uses the developers' console by touch and keyboard and judges it mostly by the texts on the
 * screen. The fixture starts the game, Open() taps the code that brings up the console, and Type()
 * sends a command as a keyboard would. The numbers in button names such as "Error 2" are counts,
 * so what a test logs or types beforehand decides which button it can press. Settings that would
 * outlive the game are put back at the end.
 */
#include "base/Time.h"
#include "devtools/DeveloperTest.h"
#include "devtools/console/FpsCounter.h"
#include "engine/platform/Files.h"
#include "engine/platform/Input.h"
#include "game/items/InventoryManager.h"

#include <filesystem>

using namespace Game;
using testing::Contains;
using testing::HasSubstr;

namespace {

// Waits a fixed time instead of resting. Tests that need an idle board call Rest() themselves.
struct ConsoleTest : DeveloperTest {
    ConsoleTest()
    {
        Start();
        player.Steps(150);
    }

    void Open()
    {
        // The corners of the whole screen, counterclockwise from the upper left. The code of the
        // cheat panel lies near the middle and runs the other way.
        Tap({{0.01, 0.99}, {0.01, 0.01}, {0.99, 0.01}, {0.99, 0.99}});
        player.Steps(4);
    }

    void Type(const char* command)
    {
        // Pressing the field comes first, so that the text and the Return key have somewhere to
        // go.
        Press("command");
        Input::InjectText(command);
        Input::InjectKey(Key::Return, true);
        Input::InjectKey(Key::Return, false);
        player.Steps(4);
    }

    // A part of a text is enough here, whereas Shows() wants the whole.
    bool ShowsLine(const std::string& part)
    {
        return testing::Matches(Contains(HasSubstr(part)))(player.VisibleTexts());
    }
};

}

TEST_F(ConsoleTest, ShowsLinesOfOneKindAndWithAWord)
{
    ExpectError("<b>");
    Open();
    EXPECT_FALSE(FindByName("CheatPanel"));
    Log::Info(LogChannel::Game, "a quiet line");
    Log::Error(LogChannel::Net, "<b>refused</b>: {}", std::string(3000, 'x'));
    Log::Error(LogChannel::Net, "<b>the second");
    player.Steps(2);
    EXPECT_TRUE(ShowsLine("a quiet line"));
    Press("Error 2");
    EXPECT_FALSE(ShowsLine("a quiet line"));
    // An invisible joiner after the < keeps logged text from being taken for markup. The long line
    // is cut and ends in [...].
    EXPECT_TRUE(ShowsLine("<\u2060b>refused"));
    EXPECT_TRUE(ShowsLine("xxx[...]"));

    Press("filter");
    // Capitals find "the second" as well, so the filter ignores case.
    Input::InjectText("SECOND");
    player.Steps(4);
    EXPECT_TRUE(ShowsLine("the second"));
    EXPECT_FALSE(ShowsLine("refused"));
}

TEST_F(ConsoleTest, GoesOnWhenTheRingIsFull)
{
    ExpectError("an early one");
    Log::Error(LogChannel::Game, "an early one");
    Open();
    Press("Error 1");
    EXPECT_TRUE(ShowsLine("an early one"));
    // More lines than the ring holds, so the early error is pushed out. Counting from 0, the last
    // one is 10099.
    for (int32_t i = 0; i < 10'100; ++i)
        Log::Info(LogChannel::Game, "line {}.", i);
    player.Steps(2);
    EXPECT_FALSE(ShowsLine("an early one"));
    player.Drag({360, 600}, {360, 900});
    Press("toggles"); // opens the tab with ordinary lines
    EXPECT_TRUE(ShowsLine("line 10099."));
    Log::Info(LogChannel::Game, "the newest");
    player.Steps(2);
    EXPECT_TRUE(ShowsLine("the newest"));
}

TEST_F(ConsoleTest, SavesAllAndLeavesTheFiguresOnTheScreen)
{
    Log::Warning(LogChannel::Game, "to be sent home");
    Open();
    // Clearing comes before saving: the warning must be in the file although it is gone from the
    // list.
    Press("CLEAR");
    Press("SAVE");
    std::string saved;
    // Expects a single .txt file. Of several, the last would be read, and directories have no
    // fixed order.
    for (const auto& file : std::filesystem::directory_iterator(Files::PersistentPath())) {
        if (file.path().extension() == ".txt")
            saved = Files::Read(file.path());
    }
    EXPECT_THAT(saved, testing::StartsWith("Device: "));
    EXPECT_THAT(saved, HasSubstr("to be sent home"));

    Press("FIGURES");
    Press("CLOSE");
    player.Steps(120);
    EXPECT_FALSE(ShowsLine("SAVE"));
    EXPECT_TRUE(ShowsLine(" fps ["));
    // Each press moves on to the next figure, and the third comes back to the first.
    for (const char* next : {"Reserved memory: ", "Momental: ", " fps ["}) {
        Press("metrics");
        player.Steps(40);
        EXPECT_TRUE(ShowsLine(next)) << next;
    }
}

TEST_F(ConsoleTest, TheFiguresHaveTheirColours)
{
    // Values just below and at the limits: a limit belongs to the higher band, so 30 is already
    // green and 45 white.
    constexpr std::pair<float, Color> colours[] = {{9.99f, {1, 0, 0}},
        {29.99f, {1, 0.92156863f, 0.015686275f}}, {30, {0, 1, 0}}, {44.99f, {0, 1, 0}}, {45, {1, 1, 1}}};
    for (auto [fps, colour] : colours)
        EXPECT_EQ(FpsCounter::ColorOf(fps), colour) << fps;
    // Digits are cut, not rounded, and the share comes from the cut value: 59.99 / 60 is 99.98%.
    // Whole numbers show no decimals.
    EXPECT_EQ(FpsCounter::ExtendedFormatValue(59.999f), "59.99 fps [99.98%]");
    EXPECT_EQ(FpsCounter::ExtendedFormatValue(30), "30 fps [50.00%]");
}

TEST_F(ConsoleTest, CommandsUseTheRowsOfThePanel)
{
    Rest();
    Tap({{0.5, 0.99}, {0.01, 0.5}, {0.5, 0.01}, {0.99, 0.5}});
    player.Steps(4);
    // Starts the counts from zero. The four commands typed below then give "Command 4", the
    // unknown one included, which also leaves a warning.
    Press("CLEAR");
    Type("set money 777");
    EXPECT_EQ(GetRunning<InventoryManager>().GetItemAmount(MoneyItem()), 777);
    Type("audio on");
    Type("save");
    EXPECT_TRUE(Log::Channels.Contains(LogChannel::Audio));
    Type("set nothing");
    EXPECT_TRUE(ShowsLine("Warning 1"));
    Press("Command 4");
    EXPECT_TRUE(ShowsLine("set money 777"));
    Press("filter");
    Input::InjectText("NOTHING");
    player.Steps(4);
    EXPECT_FALSE(ShowsLine("set money 777"));
}

TEST_F(ConsoleTest, EachCommandHasAFormFromItsLevelOn)
{
    Open();
    Press("FORMS");
    Press("filter");
    Input::InjectText("timesc");
    player.Steps(4);
    // The form matches the filter but stays hidden until its level is chosen.
    EXPECT_FALSE(ShowsLine("TimeScale"));
    Press("Cheat");
    Press("TimeScale");
    EXPECT_TRUE(ShowsLine("Command: TimeScale"));
    Press("value");
    Input::InjectText("0.5");
    player.Steps(4);
    Press("SEND");
    EXPECT_EQ(Time::Scale(), 0.5f);
    // A command sent from a form is counted like a typed one.
    EXPECT_TRUE(ShowsLine("Command 1"));
    Time::SetScale(1); // it would outlive this game
}

TEST_F(ConsoleTest, WritesAReportAndShowsItsName)
{
    ExpectError("went wrong");
    Log::Error(LogChannel::Game, "went wrong");
    Open();
    Press("REPORT");
    std::string name;
    // Keeps the last visible text that ends in .txt.
    for (const std::string& text : player.VisibleTexts())
        name = text.ends_with(".txt") ? text : name;
    EXPECT_THAT(name, testing::MatchesRegex("[0-9]{2}-[0-9]{2}-[0-9]{2}_[0-9]{2}-[0-9]{2}-[0-9]{2}.txt"));
    EXPECT_THAT(Files::Read(Files::PersistentPath() + "/" + name), HasSubstr("\nError:\n"));
}

TEST_F(ConsoleTest, OpensAtTheFirstExceptionOnly)
{
    ExpectError("broken");
    auto fail = [this](const char* text) {
        Log::Exception(LogChannel::Game, std::make_exception_ptr(std::runtime_error(text)));
        player.Steps(4);
    };
    fail("it is broken");
    EXPECT_TRUE(ShowsLine("it is broken"));
    Press("CLOSE");
    fail("broken again");
    // The button is missing, so the console has stayed closed this time.
    EXPECT_FALSE(ShowsLine("CLOSE"));
}

TEST_F(ConsoleTest, OpensWithTheBackKeyAndListsAllCommands)
{
    // The key is still held while the screen is tapped, and is released only afterwards.
    Input::InjectKey(Key::Escape, true);
    player.Steps(1);
    player.Tap({360, 600});
    Input::InjectKey(Key::Escape, false);
    player.Steps(4);
    Press("Command 0");
    Type("help");
    Press("filter");
    Input::InjectText("set m");
    player.Steps(4);
    EXPECT_TRUE(ShowsLine("/Set money number"));
}

TEST_F(ConsoleTest, TheListRestsWhileItIsRead)
{
    Open();
    Press("updates");
    // Logged while the list stands still. It must not be lost, but appear when updates go on.
    Log::Info(LogChannel::Game, "in between");
    player.Steps(2);
    EXPECT_FALSE(ShowsLine("in between"));
    Press("updates");
    EXPECT_TRUE(ShowsLine("in between"));
}

TEST_F(ConsoleTest, MakesRoomForTheGameAndHidesItsMenus)
{
    Rest();
    Open();
    // Narrowed, the console leaves the game's own button within reach.
    Press("NARROW");
    Press("TASKS");
    Press("MENUS");
    EXPECT_FALSE(ShowsLine("TASKS"));
    Press("MENUS");
    Press("NARROW");
    EXPECT_TRUE(ShowsLine("TASKS"));
    // The button can be seen but no longer pressed, as the console is wide again. Press() would
    // report that as a failure, so the player is asked directly.
    EXPECT_FALSE(player.Press("TASKS"));
}
