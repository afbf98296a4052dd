/*
 * Builds small scenes of cameras, solid shapes and canvas graphics, takes a picture of the whole
 * runtime and checks the colour at single places. The fixture owns a manual runtime and one
 * canvas; AddImage and AddBox fill them, and each call of Seen draws a new frame, so a test can
 * change a property and look again. Besides order, masks and blending, the tests check what may be
 * skipped behind opaque graphics, that a failing visual does not spoil the frame, and that a frame
 * at rest allocates no memory.
 */
#include "engine/render/ScenePainter.h"

#include "engine/Runtime.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Material.h"
#include "engine/assets/Texture.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Shape.h"
#include "engine/scene/Visual.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Text.h"

#include <sanitizer/allocator_interface.h>

using namespace Engine;

namespace {

constexpr Color32 red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255}, black{0, 0, 0, 255};
// The side of a box that faces the camera shows 217 / 255, about 0.85 of its colour, so these
// differ from the plain colours of images.
constexpr Color32 redBox{217, 0, 0, 255}, greenBox{0, 217, 0, 255}; // lit from above

class ScenePainterTest : public testing::Test {
protected:
    Ref<Image> AddImage(const Component& parent, Vec2 place, Color color, float size = 480)
    {
        auto image = SceneObject::Create("image", parent.Object())->Add<Image>();
        image->SetColor(color);
        RectOf(*image)->SetAnchoredPosition(place);
        // The default of 480 reaches 240 units to each side of the place, which is 20 pixels.
        RectOf(*image)->SetSizeDelta({size, size});
        return image;
    }
    Ref<Shape> AddBox(Vec3 place, Color color, float size = 1)
    {
        auto box = SceneObject::Create("box")->Add<Shape>();
        box->color = color;
        box->size = Vec3(size);
        box->GetTransform()->SetPosition(place);
        return box;
    }

    // Answers the colour at this place, in units of the canvas from its middle.
    Color32 Seen(Vec2 place = {})
    {
        Texture picture = runtime.TakePicture();
        // The picture is 90 by 160 and one pixel is 12 canvas units, so {300, 0} is column 45 + 25
        // = 70. Rows are stored from the top, hence the 159 minus y below.
        Vec2 pixel = Vec2(45, 80) + place / 12.f;
        return picture.Pixels()[(159 - static_cast<int>(pixel.y)) * 90 + static_cast<int>(pixel.x)];
    }

    // Declared before the canvas, so that the runtime exists when the canvas is created and is
    // destroyed after the reference to it.
    Runtime runtime{{.manual = true, .width = 90, .height = 160}};
    Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
};

}

TEST_F(ScenePainterTest, ShowsCamerasByDepthAndCanvasesAbove)
{
    auto later = SceneObject::Create("camera")->Add<Camera>(),
         first = SceneObject::Create("camera")->Add<Camera>();
    // The lower depth makes this camera draw first although it was created second.
    first->depth = -1;
    first->background = blue;
    later->background = Colors::clear;
    // Bit 1 stands for layer 1, which only the red box is on. It is farther away than the green
    // one and shows only because this camera draws over the other.
    later->cullingMask = 2;
    AddBox({0, 0, 10}, green, 4);
    AddBox({0, 0, 20}, red, 2)->Object()->SetLayer(1);
    EXPECT_EQ(Seen(), redBox) << "the later camera covers what the first one sees";
    EXPECT_EQ(Seen({200, 0}), greenBox);
    EXPECT_EQ(Seen({0, 900}), blue);

    AddImage(*canvas, {0, 0}, Colors::white);
    EXPECT_EQ(Seen(), Color32());
    canvas->SetEnabled(false);
    EXPECT_EQ(Seen(), redBox);
}

TEST_F(ScenePainterTest, AppliesWhatGroupsMasksAndMaterialsSay)
{
    auto parent = AddImage(*canvas, {0, 0}, black), image = AddImage(*parent, {240, 0}, red);
    image->SetAlpha(0.8f);
    parent->Object()->Add<CanvasGroup>()->alpha = 0.5f;
    // 255 * 0.8 of the image * 0.5 of the group = 102. The black parent adds nothing.
    EXPECT_EQ(Seen({100, 0}).r, 102);

    EXPECT_EQ(Seen({300, 0}).r, 102);
    parent->Object()->Add<Mask>();
    // The parent ends at x = 240, so its mask cuts off this part of the child, which reaches from
    // 0 to 480.
    EXPECT_EQ(Seen({300, 0}), black);
    EXPECT_EQ(Seen({100, 0}).r, 102);

    Material::Own(image->material).SetFloat("_Dissolve", 0.5f);
    // Half dissolved, the 102 becomes 51.
    EXPECT_EQ(Seen({100, 0}).r, 51);
}

TEST_F(ScenePainterTest, MasksHaveTheCornersOfTheirPlate)
{
    auto plate = AddImage(*canvas, {0, 0}, blue), image = AddImage(*plate, {0, 0}, red, 960);
    EXPECT_EQ(Seen({200, 200}), red);
    // Corners of 240 turn the square of 480 into a circle. The place {200, 200} is 283 from the
    // middle and cut off, {100, 100} is 141 away and stays.
    plate->SetPlate({.color = blue, .corners = 240});
    plate->Object()->Add<Mask>();
    EXPECT_EQ(Seen({200, 200}), black);
    EXPECT_EQ(Seen({100, 100}), red);
    plate->GetTransform()->SetEulerAngles({0, 0, 45});
    EXPECT_EQ(Seen({220, 0}), red);
    // A square plate turned by 45 degrees would reach 339 along this axis, so black here means
    // that the turned mask keeps its round corners.
    EXPECT_EQ(Seen({280, 0}), black);
    image->masked = false;
    EXPECT_EQ(Seen({280, 0}), red);
}

TEST_F(ScenePainterTest, LightOnlyBrightens)
{
    AddImage(*canvas, {0, 0}, blue);
    AddImage(*canvas, {0, 600}, Colors::white);
    auto light = AddImage(*canvas, {0, 0}, Colors::red.WithAlpha(0.5f), 2000);
    light->isLight = true;
    // Light adds 255 * 0.5, rounded to 128, to red and leaves blue at 255, where ordinary blending
    // would halve it. On white the sum stops at 255.
    EXPECT_EQ(Seen({0, 0}), (Color32{128, 0, 255, 255}));
    EXPECT_EQ(Seen({0, 600}), Color32());
}

// Solid shapes on a canvas have their place between the graphics, too.
TEST_F(ScenePainterTest, DrawsShapesBetweenGraphics)
{
    AddImage(*canvas, {0, 0}, blue);
    auto box = AddBox({0, 0, 0}, green);
    // The true keeps the box where it is in the world while it takes its place among the children
    // of the canvas, after the blue image and before the red one.
    box->Object()->SetParent(canvas->Object(), true);
    AddImage(*canvas, {300, 0}, red);
    EXPECT_EQ(Seen(), greenBox);
    EXPECT_EQ(Seen({80, 0}), red);
    EXPECT_EQ(Seen({-200, 0}), blue);

    auto hidden = SceneObject::Create("mask", canvas->Object())->Add<Mask>();
    // The mask ends 25 from the middle, so at -50 the image behind must show and not the box.
    RectOf(*hidden)->SetSizeDelta({50, 50});
    box->Object()->SetParent(hidden->Object(), true);
    EXPECT_EQ(Seen(), greenBox);
    EXPECT_EQ(Seen({-50, 0}), blue);
}

TEST_F(ScenePainterTest, ShowsWhatACameraDrawsIntoAPicture)
{
    RenderTexture picture(16, 16);
    auto camera = SceneObject::Create("camera")->Add<Camera>();
    camera->target = &picture;
    camera->background = green;
    auto image = SceneObject::Create("image", canvas->Object())->Add<RawImage>();
    image->SetTexture(&picture);
    // A single frame has to fill the target before the canvas shows it. The black beside the image
    // proves that this camera does not paint the screen as well.
    EXPECT_EQ(Seen(), green);
    EXPECT_EQ(Seen({100, 0}), black);
}

namespace {

// Counts how often it is asked to draw, which tells whether the scene behind a page was skipped.
// The counter is mutable because AddTo is const.
struct CountedVisual : Visual {
    void AddTo(SolidPainter&) const override { ++draws; }
    mutable int draws = 0;
};

struct BrokenVisual : Visual {
    void AddTo(SolidPainter&) const override
    {
        throw std::runtime_error("an error that must not stop the frame");
    }
};

}

TEST_F(ScenePainterTest, DrawsNothingBehindAPage)
{
    SceneObject::Create("camera")->Add<Camera>();
    auto thing = SceneObject::Create("thing")->Add<CountedVisual>();
    AddImage(*canvas, {0, 0}, red);
    auto page = AddImage(*canvas, {0, 0}, blue, 2000);
    auto isSeen = [&] {
        EXPECT_GT(Seen().b, 100);
        // Reading the count also sets it back to zero, so each call judges only the frame that
        // Seen has just drawn.
        return std::exchange(thing->draws, 0) > 0;
    };
    EXPECT_FALSE(isSeen());
    page->SetAlpha(0.9f);
    EXPECT_TRUE(isSeen());
    page->SetAlpha(1);
    page->SetHole({900, 900, 50, 50});
    EXPECT_TRUE(isSeen());
    page->SetHole({});
    page->GetTransform()->SetEulerAngles({0, 0, 45});
    // Turned by 45 degrees, the page covers only places where |x| + |y| is at most 1414. A corner
    // of the screen has 540 + 960 = 1500, so the scene shows there.
    EXPECT_TRUE(isSeen());
    page->GetTransform()->SetEulerAngles({0, 0, 0});
    // The page now begins at -500, while the screen begins at -540.
    RectOf(*page)->SetAnchoredPosition({500, 0});
    EXPECT_TRUE(isSeen());
}

// A card with a material may be seen through, so everything behind it is drawn.
TEST_F(ScenePainterTest, LeavesOutOnlyWhatACardHides)
{
    SceneObject::Create("camera")->Add<Camera>();
    AddBox({0, 0, 20}, red, 8);
    AddImage(*canvas, {100, 50}, green, 700);
    AddImage(*canvas, {0, 0}, Colors::black.WithAlpha(0.5f), 2000);
    auto card = AddImage(*canvas, {0, 0}, blue, 600);
    card->SetPlate({.color = blue, .corners = 100, .edge = 20, .shadow = 30});
    for (Vec2 place : {Vec2(0, 0), Vec2(7, -5), Vec2(331.7f, 402.3f), Vec2(-620, 900)}) {
        RectOf(*card)->SetAnchoredPosition(place);
        // Without a material the card may hide things, and with one everything is drawn. Both
        // pictures must agree in each pixel, also at the round corners, in the shadow, at
        // fractions of a pixel and beyond the edge of the screen.
        card->material = nullptr;
        Texture quick = runtime.TakePicture();
        Material::Own(card->material);
        EXPECT_TRUE(std::ranges::equal(quick.Pixels(), runtime.TakePicture().Pixels())) << place.x;
    }
}

TEST_F(ScenePainterTest, ShowsTheRestWhenAThingFails)
{
    ExpectError("broken (BrokenVisual)");
    SceneObject::Create("camera")->Add<Camera>();
    SceneObject::Create("broken")->Add<BrokenVisual>();
    // One thing fails in the world and one on the canvas, and what is added after them must appear
    // in both.
    SceneObject::Create("broken", canvas->Object())->Add<BrokenVisual>();
    AddBox({0, 0, 20}, red, 4);
    AddImage(*canvas, {300, 0}, blue, 100);
    EXPECT_EQ(Seen(), redBox);
    EXPECT_EQ(Seen({300, 0}), blue);
}

// Outside the test because the hooks are plain function pointers, so their lambdas cannot capture
// a local counter.
static int64_t allocations = 0;

TEST_F(ScenePainterTest, AllocatesNothingForAFrameAtRest)
{
    SceneObject::Create("camera")->Add<Camera>();
    AddBox({0, 0, 20}, red);
    auto pie = AddImage(*canvas, {0, 0}, red);
    pie->SetFill(FillMethod::Radial);
    pie->SetFillAmount(0.7f);
    AddImage(*canvas, {0, 0}, red)->SetSprite(Assets::Load<Sprite>("icon_star"));
    auto text = SceneObject::Create("text", canvas->Object())->Add<Text>();
    text->SetText("<b>30</b> dice");
    text->SetOutline({.width = 2});

    ScenePainter scene;
    Painter painter(90, 160);
    auto drawFrame = [&] {
        runtime.Step(0.1f);
        scene.Draw(painter);
    };
    // The first frames may allocate while buffers and caches fill. The painters live on between
    // frames, so what they keep can be used again in the counted one.
    drawFrame();
    drawFrame();
    allocations = 0;
    __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, size_t) { ++allocations; }, [](const volatile void*) {});
    drawFrame();
    int64_t counted = allocations; // the test itself may allocate
    EXPECT_EQ(counted, 0);
}
