/*
 * Checks which graphics lie under a point of the screen and in what order, and how canvases fit
 * the screen. Touched joins the names that GraphicsAt finds, topmost first, so "bac" means that b
 * lies over a, and a over c. The tests change orders, layers, groups, masks and scales between two
 * searches and expect the next search to see the change at once. The later ones also compare
 * places in the UI with pixels.
 */
#include "engine/ui/Canvas.h"

#include "engine/Runtime.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"

using namespace Engine;

namespace {

class CanvasTest : public testing::Test {
protected:
    Ref<Canvas> MakeCanvas(int32_t order)
    {
        auto canvas = SceneObject::Create("canvas")->Add<Canvas>();
        canvas->order = order;
        // Without an enabled Toucher, nothing on the canvas is found.
        canvas->Object()->Add<Toucher>();
        return canvas;
    }
    Ref<Graphic> MakeGraphic(const char* name, const Component& parent)
    {
        return SceneObject::Create(name, parent.Object())->Add<Graphic>();
    }
    // The default place is the middle of a screen of 720 by 1280 pixels, where a new graphic lies.
    static std::string Touched(Vec2 place = {360, 640})
    {
        std::string names;
        for (const Ref<Graphic>& graphic : GraphicsAt(place))
            names += graphic->Object()->Name();
        return names;
    }

    Runtime runtime{{.manual = true}};
};

// Accepts a touch only where no other graphic is. To find out, it searches the canvas again in the middle of
// a search, and adds to it.
class Modest : public Graphic {
public:
    bool AcceptsTouch(const Vec2& place, const Ref<Camera>&) const override
    {
        // The flag is never reset, so only the first question gets past this line. The search
        // below asks this graphic again, and without the flag it would recurse without end.
        if (std::exchange(isAsking, true))
            return false;
        // Adds a sibling while the outer search is under way, which must not upset that search.
        SceneObject::Create("new", Object()->Parent())->Add<Graphic>();
        return GraphicsAt(place).empty();
    }
    static inline bool isAsking = false;
};

}

TEST_F(CanvasTest, TouchesMeetWhatIsOnTopFirst)
{
    // Layers are listed from the bottom to the top, so "Front" covers "Back" whatever the orders
    // within them.
    Canvas::SetSortingLayers({"Back", "Front"});
    auto high = MakeCanvas(1), low = MakeCanvas(0);
    auto a = MakeGraphic("a", *high), c = MakeGraphic("c", *low);
    MakeGraphic("b", *a);
    EXPECT_EQ(Touched(), "bac");
    // A graphic is 100 units wide, and 100 * 720 / 1080 is about 67 pixels. It reaches 33 pixels
    // from the middle, and this place is 60 away.
    EXPECT_EQ(Touched({360, 700}), "") << "the rectangles are 67 pixels wide";

    // The order of a canvas inside another counts only once overridesOrder is set. Then 5 beats
    // the 1 of the high canvas.
    c->Object()->Add<Canvas>()->order = 5;
    EXPECT_EQ(Touched(), "bac");
    c->Object()->Get<Canvas>()->overridesOrder = true;
    EXPECT_EQ(Touched(), "cba");
    low->sortingLayer = "Front";
    high->sortingLayer = c->Object()->Get<Canvas>()->sortingLayer = "Back";
    high->order = 9;
    // Now c and the high canvas share the layer "Back", where 9 beats 5. That the canvas around c
    // is in "Front" doesn't help it.
    EXPECT_EQ(Touched(), "bac");
    c->Object()->Get<Canvas>()->sortingLayer = "";
    EXPECT_EQ(Touched(), "cba") << "in the layer of the canvas around it";
    // The layers are static and would otherwise carry over into the next test.
    Canvas::SetSortingLayers({});
}

TEST_F(CanvasTest, TouchesFallThroughWhatLetsThem)
{
    auto canvas = MakeCanvas(0);
    auto a = MakeGraphic("a", *canvas), b = MakeGraphic("b", *a), c = MakeGraphic("c", *canvas);
    auto group = a->Object()->Add<CanvasGroup>();
    group->alpha = 0;
    // What is fully transparent still takes touches; that is up to blocksTouches.
    EXPECT_EQ(Touched(), "cba");
    EXPECT_TRUE(CanvasGroup::IsInteractable(*b->Object()));

    group->blocksTouches = group->interactable = false;
    EXPECT_EQ(Touched(), "c");
    EXPECT_FALSE(CanvasGroup::IsInteractable(*b->Object()));
    // A disabled group has no effect, so a and b take touches again.
    group->SetEnabled(false);
    c->receivesTouches = false;
    EXPECT_EQ(Touched(), "ba");

    a->Object()->Add<Mask>();
    RectOf(*b)->SetAnchoredPosition({80, 0});
    // b now lies 80 units, or 53 pixels, to the right and covers 420. The mask of a ends at about
    // 393 and cuts that part off.
    EXPECT_EQ(Touched({420, 640}), "");
    b->masked = false;
    EXPECT_EQ(Touched({420, 640}), "b");

    canvas->Object()->Get<Toucher>()->SetEnabled(false);
    EXPECT_EQ(Touched(), "");
}

TEST_F(CanvasTest, WhatIsScaledToNothingCannotBeTouched)
{
    auto a = MakeGraphic("a", *MakeCanvas(0));
    // The last scale isn't zero, but its cube is about 1e-45, at the very edge of what a float can
    // hold.
    for (Vec3 scale : {Vec3(0), Vec3(0, 1, 1), Vec3(1e-15f)}) {
        a->GetTransform()->SetLocalScale(scale);
        // The corner is tried as well, because a division by such a scale could make the graphic
        // seem to be everywhere.
        EXPECT_EQ(Touched() + Touched({10, 10}), "") << scale.x;
    }
    a->GetTransform()->SetLocalScale({1, 1, 0}); // a scale of zero in depth doesn't matter to flat things
    EXPECT_EQ(Touched() + Touched({10, 10}), "a");
}

TEST_F(CanvasTest, ACanvasOfItsOwnKeepsItsMask)
{
    auto list = MakeGraphic("list", *MakeCanvas(0));
    RectOf(*MakeGraphic("row", *list))->SetSizeDelta({500, 500});
    list->Object()->Add<Mask>();
    list->Object()->Add<Canvas>()->overridesOrder = true;
    EXPECT_EQ(Touched(), "rowlist");
    // The place is 100 pixels, or 150 units, from the middle: inside the row, which reaches 250,
    // but outside the list, which reaches 50.
    EXPECT_EQ(Touched({460, 640}), "");
}

TEST_F(CanvasTest, AStretchedCanvasFillsTheScreenToo)
{
    auto window = SceneObject::Create("window")->Add<LayoutRect>();
    window->SetAnchors({0, 0}, {1, 1});
    window->SetSizeDelta({0, 0});
    window->Object()->Add<Canvas>();
    EXPECT_EQ(window->LocalScale().y, 1) << "ready to be put on another one";
    runtime.Step();
    // Corner 2 is the upper right one, so its height on the screen is the full height of the
    // screen.
    EXPECT_NEAR(UiToScreen(window->WorldCorners()[2]).y, 1280, 0.01f);
    Screen::Inject(720, 1600);
    runtime.Step();
    EXPECT_NEAR(UiToScreen(window->WorldCorners()[2]).y, 1600, 0.01f);

    // Inside another canvas it is stretched by its anchors and must still reach the upper edge.
    window->Object()->SetParent(MakeCanvas(0)->Object());
    runtime.Step();
    EXPECT_NEAR(UiToScreen(window->WorldCorners()[2]).y, 1600, 0.01f);
}

TEST_F(CanvasTest, AGraphicMayLookForOthersBeforeItTakesATouch)
{
    auto canvas = MakeCanvas(0);
    SceneObject::Create("modest", canvas->Object())->Add<Modest>();
    MakeGraphic("a", *canvas);
    // The inner search finds at least "a", so the modest graphic declines. The graphic added on
    // the way isn't part of this result.
    EXPECT_EQ(Touched(), "a");
}

TEST_F(CanvasTest, BoardPointsReachTheUiThroughBothCameras)
{
    auto board = SceneObject::Create("board camera")->Add<Camera>();
    board->GetTransform()->SetPosition({0, 10, -10});
    board->GetTransform()->SetEulerAngles({45, 0, 0});
    // The place lies in the plane of the UI. Seen through the UI's camera, it must fall on the
    // pixel where the board's camera shows the point.
    Vec3 place = ToUi(*board, {3, 0, 2});
    EXPECT_NEAR(place.z, 0, 1e-4f);
    EXPECT_NEAR(distance(UiToScreen(place), Vec2(board->WorldToScreen({3, 0, 2}))), 0, 1e-2f);
}
