#include "engine/Program.h"

#include "base/Time.h"
#include "engine/assets/Texture.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SceneObject.h"

#include <SDL.h>

using namespace Engine;

namespace {

int Play(std::vector<const char*> arguments, const std::function<void()>& start)
{
    arguments.insert(arguments.begin(), "game");
    return RunProgram(static_cast<int>(arguments.size()), arguments.data(), "Game", start);
}

std::string touches;

class TouchListener : public Component {
public:
    void OnUpdate() override
    {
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
    EXPECT_EQ(touches, "3:7,8 4:7,8 ");
    auto shown = Texture::Decode(Files::Read(picture));
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->Height(), 30);
    EXPECT_EQ(shown->Pixels()[0], Color(Colors::red).ToBytes());
}

TEST(Program, RefusesWhatItDoesNotKnow)
{
    for (std::vector<const char*> arguments : {std::vector<const char*>{"--size", "20"}, {"--size", "axb"},
             {"--tap", "1,2@"}, {"--frames", "-1"}, {"--frames"}, {"--loud", "1"}})
        EXPECT_EQ(Play(arguments, [] { FAIL(); }), 2) << arguments[0];
}

TEST(Program, FollowsItsWindow)
{
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    touches.clear();
    int code = Play({"link://card"}, [] {
        EXPECT_EQ(App::LastLink(), "link://card");
        EXPECT_EQ(Screen::Height(), 691); // fits on a display of 768
        SceneObject::Create("listener")->Add<TouchListener>();
        SDL_Event press{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 5, .y = 60}};
        SDL_Event close{.type = SDL_QUIT};
        SDL_PushEvent(&press);
        SDL_PushEvent(&close);
    });
    EXPECT_EQ(code, 0);
    EXPECT_EQ(touches, "1:5,631 ");
}
