/*
 * Builds one page out of the words for pictures and tests it in two ways: the view check looks for
 * faults on it, and what a window shows is compared with the picture that the runtime takes. The
 * fixture adds the page to the views under a name, from which the tests make their copies. Tile
 * draws one cell of the page's grid and leaves its middle to a callback. SDL's dummy driver allows
 * a window where there is no display.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/Texture.h"
#include "engine/assets/Views.h"
#include "engine/platform/Screen.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/render/ScenePainter.h"
#include "engine/render/Window.h"
#include "engine/testing/ViewCheck.h"
#include "engine/ui/UiTest.h"

#include <SDL_stdinc.h>

#include <gmock/gmock.h>

using namespace Engine;
using namespace Engine::Placement;

namespace {

// Columns count from the middle, -1 to 1, and rows from 0 at the top. Steps of 340 and 344 leave
// gaps of 30 around tiles of 310 x 314, and three columns are 2 * 340 + 310 = 990 wide, like the
// paper below them.
void Tile(Build& b, float column, float row, std::string_view word, const Build::Children& children)
{
    Plate plate{.color = Theme::grape, .top = Theme::navy, .corners = 36, .edge = 10, .shadow = 8};
    b.Panel("tile", Top(230 + 344 * row).Moved(340 * column, 0).Sized(310, 314), plate, [&] {
        b.Box("middle", Centre(0, 36).Sized(190, 190), children);
        b.Caption("word", Bottom(20).Sized(280, 50), 36, word);
    });
}

// All words for pictures, side by side.
void BuildPictures(Build& b)
{
    b.Page(Theme::sea, Color::Hex(0x9bd3d0), [&] {
        b.Rays("rays", Top(-500).Sized(2200, 2200), Colors::white.WithAlpha(0.4f));
        b.Confetti("confetti");
        b.Ribbon("ribbon", Top(20).Sized(700, 150), "A ribbon", Theme::coral);

        Tile(b, -1, 0, "Glow", [&] {
            b.Glow("glow", Size(270, 270));
            b.Image("star", Size(130, 130), "icon_star");
        });
        Tile(b, 0, 0, "Rays", [&] {
            b.Rays("rays", Size(280, 280));
            b.Image("gift", Size(130, 130), "icon_gift");
        });
        Tile(b, 1, 0, "Medal", [&] {
            b.Medal("medal", Fill(), [&] { b.Image("shield", Fill().Scaled(0.65f), "icon_shield"); });
        });
        Tile(b, -1, 1, "Ring", [&] {
            b.Ring("ring", Fill(), 24, Colors::white.WithAlpha(0.3f));
            // Lies exactly on the pale ring, with the same size and thickness, so that ring shows
            // through as the track where the 70 percent end.
            auto part = b.Ring("part", Fill(), 24, Theme::amber);
            part->SetFill(FillMethod::Radial);
            part->SetFillAmount(0.7f);
        });
        Tile(b, 0, 1, "Triangle", [&] {
            b.Triangle("roof", Top().Sized(190, 100), Theme::coral);
            b.Panel("wall", Bottom().Sized(140, 92), {.color = Theme::cream});
        });
        Tile(b, 1, 1, "Pin", [&] {
            b.Pin(
                "pin", Bottom().Sized(140, 140), [&] { b.Image("aim", Fill().Scaled(0.7f), "icon_event"); });
        });
        Tile(b, -1, 2, "roundAt", [&] {
            // Stripes 60 wide in steps of 60 touch each other. As only their lower corners are
            // round, the upper edge stays one straight line.
            for (float x : {-60.f, 0.f, 60.f})
                b.Panel("stripe", Top(20).Moved(x, 0).Sized(60, 140),
                    {.color = x == 0 ? Theme::cream : Theme::coral,
                        .corners = Theme::round,
                        .roundAt = Edge::Bottom,
                        .shadow = 8});
        });
        Tile(b, 0, 2, "taper", [&] {
            Plate cup{
                .color = Theme::azure, .top = Theme::sea, .corners = 40, .roundAt = Edge::Top, .taper = 0.3f};
            b.Panel("cup", Size(170, 170).Turned(12), cup);
            // Turned by the same 12 degrees as the cup, so that the band lies straight across it.
            b.Panel("band", On(Edge::Bottom).Sized(200, 40).Turned(12).Moved(18, 8),
                {.color = Theme::amber, .corners = Theme::round, .edge = 10});
        });
        Tile(b, 1, 2, "Mask", [&] {
            // The rays are 400 wide in a middle of 190, and the fox is off the centre, so both
            // reach over the edge and the mask has something to cut, along round corners and at an
            // angle.
            b.Panel("window", Fill().Turned(-8), {.color = Theme::azure, .corners = 50}, [&] {
                 b.Rays("rays", Size(400, 400));
                 b.Image("fox", Centre(20, -30).Sized(190, 190), "avatar1");
             }).With<Mask>();
        });

        b.Panel("paper", Bottom(90).Sized(990, 440), Theme::card, [&] {
            b.Rays("rays", Left(-10).Sized(400, 400), Theme::amber.WithAlpha(0.6f));
            b.Image("dice", Left(90).Sized(200, 200), "icon_dice");
            b.Caption("word", Centre(180, 110).Sized(500, 60), Theme::counterSize, "Steps");
            b.Steps("steps", Centre(160, -30).Sized(500, 44), [&] {
                 for (const char* picture : {"icon_check", "icon_safe", "icon_gift"})
                     b.Panel("step", Size(110, 110), Theme::disc,
                         [&] { b.Image("picture", Fill().Scaled(0.65f), picture); });
             })->SetPart(PartOfSteps(60, std::array<int64_t, 3>{40, 100, 240}));
        });
    });
}

class PicturesTest : public UiTest {
protected:
    // Runs before the first fixture of the suite is made, as SDL reads the variable when its video
    // part starts.
    static void SetUpTestSuite() { SDL_setenv("SDL_VIDEODRIVER", "dummy", 1); }

    PicturesTest()
    {
        Screen::Inject(360, 640);
        Views::Get().Add("Pictures", BuildPictures);
    }
};

}

// With PICTURE=file.png in the environment the page is kept, to be looked at.
TEST_F(PicturesTest, NothingOnThePageLooksWrong)
{
    TemporaryRoot root;
    // Checked before the larger screen is set below, so the environment variable can't change the
    // result of the check.
    EXPECT_THAT(CheckViews(runtime, root.path + "/views.png"), testing::IsEmpty());
    if (const char* file = std::getenv("PICTURE")) {
        // Twice the tested size each way, which shows more detail to whoever looks at the file.
        Screen::Inject(720, 1280);
        Assets::Load<ViewTemplate>("Pictures")->Instantiate(canvas->Object());
        driver.Steps(2);
        driver.WritePng(file);
    }
}

// The test's driver rounds places to whole pixels, so the pictures are compared from afar.
TEST_F(PicturesTest, AWindowShowsWhatAPictureDoes)
{
    Assets::Load<ViewTemplate>("Pictures")->Instantiate(canvas->Object());
    driver.Steps(2);
    // The same size as the screen set by the fixture, so both pictures shrink by the same factor:
    // one pixel of 36 x 64 stands for a block of 10 x 10.
    Window window("test", 360, 640);
    ScenePainter scene;
    scene.Draw(window.GetPainter());
    Texture shown = window.GetPainter().TakePicture().Resized(36, 64);
    Texture expected = runtime.TakePicture().Resized(36, 64);
    int different = 0;
    for (size_t i = 0; i < expected.Pixels().size(); ++i) {
        Color32 a = shown.Pixels()[i], b = expected.Pixels()[i];
        // The comparison is made before the addition, so each pixel adds 1 or 0. It counts as
        // different if its three channels together are off by more than 30 of 765; the bytes are
        // subtracted as int, so a negative difference doesn't wrap around.
        different += std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) > 30;
    }
    // 36 * 64 = 2304 pixels, and a twentieth of them is 115 in whole numbers, so up to 114 may
    // differ.
    EXPECT_LT(different, 36 * 64 / 20);
}
