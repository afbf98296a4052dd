/*
 * Checks a real window, run on SDL's dummy video driver: how SDL events become WindowEvents,
 * whether its painter matches the one that draws into memory, and how it turns. Events are pushed
 * into SDL's own queue and fetched again by TakeEvents. Positions count upwards from the lower
 * left corner, unlike those of SDL, so both the events and the look-up of pixels flip y.
 */
#include "engine/render/Window.h"

#include "engine/assets/Texture.h"

#include <SDL.h>

using namespace Engine;

namespace {

class WindowTest : public testing::Test {
protected:
    // SDL reads this variable when its video part starts, so it must be set before the first
    // fixture opens a window.
    static void SetUpTestSuite() { SDL_setenv("SDL_VIDEODRIVER", "dummy", 1); }

    // Takes away whatever opening the window has queued, so that a test counts only its own
    // events.
    WindowTest() { window.TakeEvents(); }

    static constexpr int32_t width = 300, height = 600;
    // The top row is stored first: {12, 25} becomes (599 - 25) * 300 + 12 = 172212.
    static size_t PixelAt(Vec2 place) { return size_t((height - 1 - int(place.y)) * width + int(place.x)); }

    Window window{"test", {width, height}};
};

}

TEST_F(WindowTest, TellsWhatThePlayerDoes)
{
    SDL_Event click{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 10, .y = 20}};
    SDL_Event touch{.tfinger = {.type = SDL_FINGERUP, .fingerId = 7, .x = 0.5f, .y = 0.25f}};
    SDL_Event key{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_ESCAPE}}};
    SDL_Event paste{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_v, .mod = KMOD_LCTRL}}};
    // A Russian keyboard has no Latin letters.
    SDL_Event copy{.key = {.type = SDL_KEYDOWN,
                       .keysym = {.scancode = SDL_SCANCODE_C, .sym = 0x441, .mod = KMOD_LCTRL}}};
    SDL_Event written{.text = {.type = SDL_TEXTINPUT, .text = "с"}}; // by the same press
    SDL_Event lifted{.key = {.type = SDL_KEYUP, .keysym = {.sym = SDLK_LCTRL}}};
    SDL_Event text{.text = {.type = SDL_TEXTINPUT, .text = "ö"}};
    SDL_Event other{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_RIGHT}};
    // SDL leaves it to the receiver to free the name of a dropped file with SDL_free, so it has to
    // come from SDL's allocator.
    SDL_Event drop{.drop = {.type = SDL_DROPFILE, .file = SDL_strdup("dice.png")}};
    SDL_Event close{.type = SDL_QUIT};
    for (SDL_Event* event :
        {&click, &touch, &key, &paste, &copy, &written, &lifted, &text, &other, &drop, &close})
        SDL_PushEvent(event);

    auto events = window.TakeEvents();
    // Eleven go in and nine come out: the text written by the shortcut and the right button are
    // left out. The assertion stops the test before it would read past the end.
    ASSERT_EQ(events.size(), 9u);
    EXPECT_EQ(events[0].kind, WindowEvent::PointerDown);
    EXPECT_EQ(events[0].pointer, Touch::mouse);
    // SDL counts from the top, so 20 becomes 600 - 20 = 580. A finger comes in fractions of the
    // window: 0.5 * 300 = 150 and 600 - 0.25 * 600 = 450.
    EXPECT_EQ(events[0].position, Vec2(10, 580));
    EXPECT_EQ(events[1].pointer, 7);
    EXPECT_EQ(events[1].position, Vec2(150, 450));
    EXPECT_EQ(events[2].key, SDLK_ESCAPE);
    EXPECT_TRUE(!events[2].isShortcut && events[3].isShortcut);
    // The symbol of this press was the Cyrillic 0x441, so the key must come from its place on the
    // keyboard, the scancode.
    EXPECT_EQ(events[4].key, SDLK_c);
    EXPECT_EQ(events[6].text, "ö");
    EXPECT_EQ(events[7].kind, WindowEvent::FileDropped);
    EXPECT_EQ(events[7].text, "dice.png");
    EXPECT_EQ(events[8].kind, WindowEvent::Closed);
}

// The driver's way of drawing meets the same pixels as the one into memory.
TEST_F(WindowTest, ShowsWhatIsPainted)
{
    Texture picture(40, 40, {255, 0, 0, 255});
    // The first 800 of 1600 pixels are the upper 20 rows, so the picture is blue above and red
    // below.
    std::ranges::fill(picture.EditPixels().first(800), Color32{0, 0, 255, 255});
    RenderTexture inner(10, 10);
    auto draw = [&](Painter& painter) {
        painter.BeginPicture(inner, Colors::green);
        painter.Fill({.rect = {0, 5, 10, 5}}, Colors::white);
        painter.EndPicture();
        painter.BeginFrame(Colors::black);
        painter.Fill({.rect = {10, 20, 40, 40}}, Paint(picture));
        painter.Fill({.rect = {10, 100, 40, 40}}, Paint(inner));
        painter.SetClip({60, 0, 20, 100});
        painter.Fill({.rect = {0, 0, 100, 200}}, Colors::yellow);
        return painter.TakePicture();
    };
    Texture shown = draw(window.GetPainter());
    Painter memory(width, height);
    Texture expected = draw(memory);
    // These lie well inside each area: the red and blue halves, the green and white halves of the
    // inner picture, the yellow strip, the part above its clip, and the background.
    for (Vec2 place : {Vec2(12, 25), {48, 55}, {30, 105}, {30, 135}, {70, 50}, {70, 150}, {5, 5}}) {
        size_t pixel = PixelAt(place);
        EXPECT_EQ(ToString(shown.Pixels()[pixel]), ToString(expected.Pixels()[pixel])) << ToString(place);
    }
    std::ranges::fill(picture.EditPixels(), Color32{0, 255, 0, 255});
    // The painter has shown this texture before. If it kept the old pixels after EditPixels, blue
    // would still be here, since y = 40 begins the upper half.
    EXPECT_EQ(draw(window.GetPainter()).Pixels()[PixelAt({12, 40})], (Color32{0, 255, 0, 255}));
}

TEST_F(WindowTest, TurnsAndTurnsBack)
{
    window.Turn();
    Vec2 turned = window.GetPainter().Size();
    EXPECT_GT(turned.x, turned.y);
    // Two turns must restore the exact size, while after one only the wider shape is asked for.
    window.Turn();
    EXPECT_EQ(window.GetPainter().Size(), Vec2(width, height));
}
