/*
 * Runs the whole program through RunProgram with various command lines and judges it by its exit
 * code, its standard error and what it leaves behind. Play puts a fresh data folder in front of
 * the arguments; a test that needs a certain folder names it with a second --data or calls
 * RunProgram itself. In these tests 0 is a normal end, 1 a start that was not possible and 2 a
 * refusal of the arguments. The start callback runs inside the program, so a test that expects no
 * start puts FAIL() there.
 */
#include "engine/Program.h"

#include "base/Time.h"
#include "engine/assets/Texture.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SceneObject.h"

#include <gmock/gmock.h>

#include <chrono>
#include <filesystem>

#include <SDL.h>

using namespace Engine;
using testing::HasSubstr, testing::StartsWith;

namespace {

int Play(std::vector<const char*> arguments, const std::function<void()>& start)
{
    // Must live until RunProgram has returned, as the arguments hold a pointer into its path.
    TemporaryRoot home;
    arguments.insert(arguments.begin(), {"game", "--data", home.path.c_str()}); // unless it names another one
    return RunProgram(static_cast<int>(arguments.size()), arguments.data(), "Game", start);
}

// Global, because the component that fills it is made inside the running program while the test
// reads it afterwards. A test that reads it clears it first.
std::string touches;

class TouchListener : public Component {
public:
    void OnUpdate() override
    {
        // A touch is written once for each frame it lasts, as frame:x,y and a space.
        for (const Touch& touch : Input::Touches())
            touches += fmt::format("{}:{:g},{:g} ", Time::Frame(), touch.position.x, touch.position.y);
    }
};

}

TEST(Program, PlaysWithoutADisplayAndKeepsThePicture)
{
    TemporaryRoot root;
    std::string picture = root.path + "/last.png";
    touches.clear();
    int code = Play(
        {"--headless", "--size", "20x30", "--frames", "9", "--tap", "7,8@3", "--png", picture.c_str()}, [] {
            SceneObject::Create("camera")->Add<Camera>()->background = Colors::red;
            SceneObject::Create("listener")->Add<TouchListener>();
        });
    EXPECT_EQ(code, 0);
    // The tap given as 7,8@3 is there in frames 3 and 4 and then gone, although the program goes
    // on to play 9 frames.
    EXPECT_EQ(touches, "3:7,8 4:7,8 ");
    auto shown = Texture::Decode(Files::Read(picture));
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->Height(), 30);
    EXPECT_EQ(shown->Pixels()[0], Color(Colors::red).ToBytes());
}

TEST(Program, RefusesWhatItDoesNotKnow)
{
    // The size lacks its height, isn't a number or is zero, the tap lacks its frame, the count is
    // negative or left out, --loud is unknown, and the last two lack --headless. Only the first
    // list spells out its type; the loop takes the type of the others from it.
    for (std::vector<const char*> arguments : {std::vector<const char*>{"--headless", "--size", "20"},
             {"--headless", "--size", "axb"}, {"--headless", "--size", "0x0"},
             {"--headless", "--tap", "1,2@"}, {"--headless", "--frames", "-1"}, {"--headless", "--frames"},
             {"--headless", "--loud", "1"}, {"--frames", "1"}, {"--png", "a.png"}})
        EXPECT_EQ(Play(arguments, [] { FAIL(); }), 2) << testing::PrintToString(arguments);

    testing::internal::CaptureStderr();
    Play({"--headless", "--loud", "1"}, [] {});
    EXPECT_THAT(testing::internal::GetCapturedStderr(), StartsWith("'--loud 1'"));
}

TEST(Program, PlaysWithoutAFolder)
{
    // A plain file stands where the data folder should be, so no folder can be made there. The
    // program still plays to its end, with preferences that hold their values in memory.
    TemporaryRoot root;
    std::string file = root.path + "/file";
    Files::Write(file, "in the way");
    ExpectError("nothing can be saved in '" + file);
    ExpectError("preferences are kept in memory");
    int code = Play({"--headless", "--frames", "2", "--data", file.c_str()}, [] {
        Preferences::Set("visits", 1);
        EXPECT_EQ(Preferences::GetInt("visits", 0), 1);
        EXPECT_EQ(Device::FreeStorage(), -1);
        EXPECT_TRUE(Files::Unreadable()); // else it would write where a disk comes later
    });
    EXPECT_EQ(code, 0);
}

TEST(Program, LeavesTheFolderOfAnotherOneAlone)
{
    TemporaryRoot root;
    // Holds the lock while the program starts, so that it finds the folder in use and ends before
    // start is called.
    Files::RootLock another;
    testing::internal::CaptureStderr();
    EXPECT_EQ(Play({"--headless", "--frames", "1", "--data", root.path.c_str()}, [] { FAIL(); }), 1);
    EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr("running already"));
}

// As where it belongs to another user, whose game may run.
TEST(Program, WritesNothingWhereItCantTellWhetherAnotherOneRuns)
{
    TemporaryRoot root;
    std::string home = std::getenv("XDG_DATA_HOME");
    // Without --data the folder is looked for below XDG_DATA_HOME, so the variable points into the
    // temporary root for this run and gets its old value back at the end.
    setenv("XDG_DATA_HOME", root.path.c_str(), 1);
    std::string folder = root.path + "/board-game", lock = folder + "/running";
    Files::CreateFolder(folder);
    // A link to itself can't be opened by any user, not even by root, whom missing permissions
    // wouldn't stop.
    std::filesystem::create_symlink(lock, lock);
    ExpectError("preferences are kept in memory");
    const char* arguments[] = {"game", "--headless", "--frames", "2"};
    auto start = [&] {
        // A failed ASSERT leaves only this lambda: it guards the next line, and the environment is
        // still put back.
        ASSERT_TRUE(Files::Unreadable());
        EXPECT_EQ(Files::Unreadable()->path, lock);
        Preferences::Set("visits", 1);
    };
    EXPECT_EQ(RunProgram(std::size(arguments), arguments, "Game", start), 0);
    EXPECT_FALSE(Files::Exists(folder + "/engine/preferences"));
    setenv("XDG_DATA_HOME", home.c_str(), 1);
}

TEST(Program, FollowsALinkThatIsOpenedWhileItRuns)
{
    TemporaryRoot root;
    const char* first[] = {"game", "--headless", "--frames", "2", "--data", root.path.c_str()};
    const char* second[] = {"game", "--headless", "--data", root.path.c_str(), "link://card"};
    std::string followed;
    auto start = [&] {
        SceneObject* owner = SceneObject::Create("owner").Get();
        App::LINK_ACTIVATED.Add(owner, [&](const std::string& link) { followed += link; });
        // Runs while the first program holds the folder. With a link to pass on, the second ends
        // with 0 and never starts a game, and the first has its two frames to pick the link up.
        EXPECT_EQ(RunProgram(std::size(second), second, "Game", [] { FAIL(); }), 0);
    };
    EXPECT_EQ(RunProgram(std::size(first), first, "Game", start), 0);
    EXPECT_EQ(followed, "link://card");
}

TEST(Program, ASecondWindowLeavesTheStageToTheFirst)
{
    TemporaryRoot root;
    Files::RootLock first;
    // Unlike the headless run that ends with 1, a second start with a window counts as a success.
    EXPECT_EQ(Play({"--data", root.path.c_str()}, [] { FAIL(); }), 0);
    Files::SetRoot(root.path);
    EXPECT_EQ(first.Hear(), "-"); // no link
}

TEST(Program, KeepsToRealTimeWithSettings)
{
    auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(Play({"--headless", "--frames", "6", "--settings", "local.json"}, [] {}), 0);
    // A frame at 60 a second lasts 16.7 ms, here rounded down to 16, so six of them take at least
    // 96 ms.
    EXPECT_GE(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(6 * 16));
}

TEST(Program, EndsWithoutADisplay)
{
    // With these gone SDL finds no display, even on a desktop. They stay unset for the rest of the
    // process, and the window tests below choose the dummy driver themselves.
    for (const char* name : {"SDL_VIDEODRIVER", "DISPLAY", "WAYLAND_DISPLAY", "XDG_RUNTIME_DIR"})
        unsetenv(name);
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    testing::internal::CaptureStderr();
    EXPECT_EQ(Play({}, [] { FAIL(); }), 1);
    EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr("--headless"));
}

TEST(Program, AWindowIsNeverTooSmall)
{
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    TemporaryRoot root;
    // Saved in the folder that Play is then given, so the program finds a window of 30 x 20 and
    // has to enlarge it.
    Preferences::Set("window.width", 30);
    Preferences::Set("window.height", 20);
    Preferences::Save();
    Play({"--data", root.path.c_str()}, [] {
        EXPECT_GE(Screen::Width(), 270);
        EXPECT_GE(Screen::Height(), 480);
        // There is no --frames here, so the run lasts until something quits it.
        App::Quit();
    });
}

TEST(Program, FollowsItsWindow)
{
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    touches.clear();
    bool isLeft = false;
    Tracked owner;
    int code = Play({"link://card"}, [&] {
        App::PAUSE.Add(&owner, [&](bool isPaused) { isLeft = isPaused; });
        EXPECT_EQ(App::LastLink(), "link://card");
        EXPECT_EQ(Screen::Width(), 922); // fits on a display of 1024
        SceneObject::Create("listener")->Add<TouchListener>();
        // Both events wait in the queue before the first frame: the press is seen in frame 1, and
        // the close request ends the run.
        SDL_Event press{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 5, .y = 60}};
        SDL_Event close{.type = SDL_QUIT};
        SDL_PushEvent(&press);
        SDL_PushEvent(&close);
    });
    EXPECT_EQ(code, 0);
    // SDL counts y from the top and touches count it from the bottom: 60 becomes 458 in a window
    // 518 high.
    EXPECT_EQ(touches, "1:5,458 ");
    EXPECT_TRUE(isLeft) << "closing it is the last moment for reminders";
}
