/*
 * Measures a game-like screen in two ways: stepping frames without drawing, and drawing a picture
 * without stepping. Both build the same 3D board and the same HUD from small helpers that create a
 * scene object, add a component and place it. The first adds a canvas of moving images and
 * changing texts, so that the update and layout of many objects carry the cost. The runtime is
 * created before any scene object, and it is stepped by hand with a fixed frame time.
 */
#include "engine/Runtime.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Texture.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Shape.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"

#include "base/Rotation.h"
#include "base/Time.h"

#include <benchmark/benchmark.h>

#include <fstream>

using namespace Engine;

namespace {

void AddShape(SolidKind kind, Vec3 place, Vec3 size, Color color, float turn = 0)
{
    auto shape = SceneObject::Create("shape")->Add<Shape>();
    shape->kind = kind;
    shape->size = size;
    shape->color = color;
    shape->GetTransform()->SetPosition(place);
    shape->GetTransform()->SetEulerAngles({0, turn, 0});
}

// 40 cells around a city, with houses, a pawn and dice.
void MakeBoard()
{
    auto camera = SceneObject::Create("camera")->Add<Camera>();
    camera->background = Color::Hex(0x7ec8e3);
    camera->fieldOfView = 40;
    // The line from here to the origin drops at 45 degrees, the same as the tilt set next, so the
    // board's middle lies straight ahead.
    camera->GetTransform()->SetPosition({0, 19, -19});
    camera->GetTransform()->SetEulerAngles({45, 0, 0});

    AddShape(SolidKind::Box, {0, -0.5f, 0}, {13, 0.8f, 13}, Color::Hex(0x5fae57));
    const uint32_t colors[] = {0xf2e8cf, 0xe76f51, 0xf4a261, 0x2a9d8f, 0xe9c46a};
    // Each side is the same row of ten cells turned by another 90 degrees. The row runs from x =
    // -4.95 to 4.05 and so holds only one of its two corners; the next side brings the other, and
    // the ring of 40 closes without two cells in one corner.
    for (int side = 0; side < 4; ++side) {
        for (int i = 0; i < 10; ++i) {
            Vec3 place = Rotation::FromEuler({0, 90.f * side, 0}) * Vec3(i - 4.95f, 0, 5);
            // The corner cell has a fixed color. The others move three places on through the five
            // colors, so neighbours along a side differ: on side 1, cell 2 gets (2 * 3 + 1) % 5 =
            // 2 and cell 3 gets 0. The cells are 0.94 wide at a distance of 1, which leaves a thin
            // gap.
            AddShape(SolidKind::Box, place, {0.94f, 0.3f, 0.94f},
                Color::Hex(colors[i == 0 ? 1 : (i * 3 + side) % 5]));
        }
    }
    for (int i = 0; i < 5; ++i) {
        // The houses stand from x = -3 to 3 and alternate between two depths, 2.4 for even and 1
        // for odd ones. Taken as centers, the heights fit together: a wall of 1.4 around 0.6 ends
        // at 1.3, where a roof of 0.8 around 1.7 begins.
        Vec3 place(-3 + 1.5f * i, 0, i % 2 ? 1 : 2.4f);
        AddShape(SolidKind::Box, place + Vec3(0, 0.6f, 0), {1, 1.4f, 1}, Color::Hex(colors[i]), 10.f * i);
        AddShape(
            SolidKind::Cone, place + Vec3(0, 1.7f, 0), {1.4f, 0.8f, 1.4f}, Color::Hex(0xb5483a), 10.f * i);
    }
    // The cylinder reaches from 0.15, the top of a cell, to 0.55, where the sphere above it
    // begins.
    AddShape(SolidKind::Cylinder, {2, 0.35f, -5}, {0.5f, 0.4f, 0.5f}, Color::Hex(0x7b2cbf));
    AddShape(SolidKind::Sphere, {2, 0.8f, -5}, {0.5f, 0.5f, 0.5f}, Color::Hex(0x9d4edd));
    AddShape(SolidKind::Die, {-0.8f, 0.3f, -1.5f}, {0.9f, 0.9f, 0.9f}, Colors::white, 20);
    AddShape(SolidKind::Die, {0.8f, 0.3f, -1.2f}, {0.9f, 0.9f, 0.9f}, Colors::white, 65);
}

// Hangs an image at one point of its parent. The anchor serves as both anchors and as the pivot,
// so position is the distance between the same points of parent and image: anchor {1, 0.5} with x
// = -14 puts the right edge 14 inside the parent's. As both anchors are equal, the size delta is
// the size itself. An empty sprite name loads nothing and leaves the look to the caller.
Ref<Image> AddImage(const Component& parent, const char* sprite, Vec2 anchor, Vec2 position, Vec2 size)
{
    auto image = SceneObject::Create("image", parent.Object())->Add<Image>();
    if (*sprite)
        image->SetSprite(Assets::Load<Sprite>(sprite));
    RectOf(*image)->SetAnchors(anchor, anchor);
    RectOf(*image)->SetPivot(anchor);
    RectOf(*image)->SetAnchoredPosition(position);
    RectOf(*image)->SetSizeDelta(size);
    return image;
}

Ref<Text> AddText(const Component& parent, std::string_view text, float size)
{
    auto label = SceneObject::Create("text", parent.Object())->Add<Text>();
    // Anchors at opposite corners with no size delta make the text's rectangle equal to its
    // parent's, so the caller sizes a caption through the parent.
    RectOf(*label)->SetAnchors({0, 0}, {1, 1});
    RectOf(*label)->SetSizeDelta({0, 0});
    label->EditFormat().font = &Font::Title();
    label->EditFormat().alignment = {0.5f, 0.5f};
    label->SetFontSize(size);
    label->SetOutline({.width = 3, .color = Color::Hex(0x14213d)});
    label->SetText(text);
    return label;
}

// Moves a little in each frame.
class Drifter : public Component {
public:
    void OnUpdate() override
    {
        // The offset is set from the clock and not added to the last one, so it swings between -20
        // and 20 and can't drift off. Only x is written.
        RectOf(*this)->SetAnchoredPosition(Axis::X, static_cast<float>(std::sin(Time::Now())) * 20);
    }
};

// Counts on in each frame.
class Counter : public Component {
public:
    // Needs a Text on the same object. The string differs in each frame, so the text can't be left
    // as it was.
    void OnUpdate() override { Object()->Get<Text>()->SetText(std::to_string(++_count)); }

private:
    int32_t _count = 0;
};

void MakeHud()
{
    auto canvas = SceneObject::Create("hud")->Add<Canvas>();
    auto bar = AddImage(*canvas, "", {0.5f, 1}, {0, -30}, {1020, 120});
    // 60 is half the bar's height of 120; the two progress plates below follow the same rule, with
    // 22 for 44 and 16 for 32.
    bar->SetPlate({.corners = 60});
    bar->SetColor(Color::Hex(0x14213d));
    bar->SetAlpha(0.85f);
    AddImage(*bar, "icon_star", {0, 0.5f}, {14, 0}, {92, 92});
    AddImage(*bar, "icon_shield", {1, 0.5f}, {-14, 0}, {92, 92});

    AddText(*bar, "12,450,300", 56);

    // The side number is used directly as the horizontal anchor and pivot: 0 is the left edge, 1
    // the right. The offset changes its sign with it, so both columns stand 30 inside the canvas.
    for (int side = 0; side < 2; ++side) {
        auto column = SceneObject::Create("column", canvas->Object())->Add<Column>();
        column->SetSpacing(24);
        column->SetChildAlignment(Alignment::UpperCenter);
        RectOf(*column)->SetAnchors({side, 1}, {side, 1});
        RectOf(*column)->SetPivot({side, 1});
        RectOf(*column)->SetAnchoredPosition({side ? -30 : 30, -200});
        RectOf(*column)->SetSizeDelta({150, 1000});
        for (const char* name : {"event_race", "event_cards", "event_wheel", "event_shop"})
            AddText(*AddImage(*column, name, {0.5f, 0.5f}, {}, {150, 150}), "2h 15m", 30)
                ->SetMargins({0, 130, 0, -30});
    }

    auto progress = AddImage(*canvas, "", {0.5f, 0}, {0, 420}, {640, 44});
    progress->SetPlate({.corners = 22});
    progress->SetColor(Color::Hex(0x14213d));
    // 12 smaller than its parent in both directions, which leaves a rim of 6 all around. The fill
    // of 0.6 agrees with the caption's 30 of 50.
    auto filled = AddImage(*progress, "", {0.5f, 0.5f}, {}, {628, 32});
    filled->SetPlate({.corners = 16});
    filled->SetColor(Color::Hex(0xfca311));
    filled->SetFill(FillMethod::Horizontal);
    filled->SetFillAmount(0.6f);

    AddText(*progress, "<b>30</b>/50 <color=yellow>dice</color>", 34);

    AddImage(*canvas, "button_green_go", {0.5f, 0}, {0, 130}, {420, 240});
    AddImage(*canvas, "button_friends", {0, 0}, {40, 130}, {200, 160});
    AddImage(*canvas, "button_build", {1, 0}, {-40, 130}, {200, 160});
}

}

// What the game pays for a frame that nobody looks at: 1,000 things that move and 300 texts, 30 of which
// change.
static void FrameOfABusyScreenWithoutDrawing(benchmark::State& state)
{
    Runtime runtime({.manual = true, .seed = 1});
    MakeBoard();
    MakeHud();
    auto canvas = SceneObject::Create("busy")->Add<Canvas>();
    for (int i = 0; i < 1000; ++i)
        AddImage(*canvas, "icon_star", {0.5f, 0.5f}, {}, {60, 60})->Object()->Add<Drifter>();
    for (int i = 0; i < 300; ++i) {
        auto text = AddText(*canvas, "some <b>words</b> to read", 40);
        // Picks the texts 0, 10, 20 and so on up to 290; the others keep their string.
        if (i % 10 == 0)
            text->Object()->Add<Counter>();
    }
    for (auto _ : state)
        runtime.Step(1 / 60.f);
}
BENCHMARK(FrameOfABusyScreenWithoutDrawing)->Unit(benchmark::kMillisecond);

// With PICTURE=file.png in the environment the frame is kept, to be looked at.
static void DrawHudAndBoard(benchmark::State& state)
{
    Runtime runtime({.manual = true, .seed = 1});
    MakeBoard();
    MakeHud();
    // The scene passes through one frame before the first picture. No step follows in the loop, so
    // all the pictures show the same moment.
    runtime.Step(1 / 60.f);
    for (auto _ : state)
        benchmark::DoNotOptimize(runtime.TakePicture());
    // Done after the timing loop, with a picture of its own, so encoding and writing don't count.
    if (const char* file = std::getenv("PICTURE")) {
        auto png = runtime.TakePicture().EncodePng();
        std::ofstream(file).write(
            reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    }
}
BENCHMARK(DrawHudAndBoard)->Unit(benchmark::kMillisecond);
