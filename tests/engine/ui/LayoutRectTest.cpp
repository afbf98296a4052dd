/*
 * Checks how a rect gets its size and place from anchors, offsets, pivot and parent, and when
 * components hear of a new size. The runtime is manual, so frames pass where a test calls Step.
 * Sizes and positions are read straight after a setter, while size callbacks are counted after a
 * step.
 */
#include "engine/ui/Canvas.h"

#include "engine/Runtime.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"

using namespace Engine;

namespace {

class LayoutRectTest : public testing::Test {
protected:
    Ref<LayoutRect> Make(Ref<LayoutRect> parent)
    {
        return SceneObject::Create("child", parent->Object())->Add<LayoutRect>();
    }

    Runtime runtime{{.manual = true, .width = 540, .height = 1280}};
    Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
    Ref<LayoutRect> root = RectOf(*canvas);
};

struct SizeListener : Component {
    void OnSizeChanged() override { ++calls; }
    int calls = 0;
};

}

TEST_F(LayoutRectTest, CanvasShowsAtLeastItsUnitsOnAnyScreen)
{
    // The width is the tighter side: 540 / 1080 = 0.5 against 1280 / 1920, so the height grows to
    // 1280 / 0.5 = 2560.
    EXPECT_EQ(root->Size(), Vec2(1080, 2560));
    Screen::Inject(1000, 1000);
    runtime.Step();
    EXPECT_EQ(root->Size(), Vec2(1920, 1920));
    EXPECT_NEAR(root->WorldCorners()[2].y, 5, 1e-4f) << "the screen is 10 world units high";
    EXPECT_NEAR(root->ScreenToLocal({1000, 0}).x, 960, 1e-2f);
}

TEST_F(LayoutRectTest, HangsOnItsAnchors)
{
    Ref<LayoutRect> panel = Make(root), inner = Make(panel);
    panel->SetSizeDelta({400, 200});
    // The anchors span x -200..200 and y 0..100 around the panel's middle. The offsets cut this to
    // -190..170 and 20..60, hence 360x40 with the middle at (-10, 40).
    inner->SetAnchors({0, 0.5f}, {1, 1});
    inner->SetOffsetMin({10, 20});
    inner->SetOffsetMax({-30, -40});
    EXPECT_EQ(inner->Size(), Vec2(360, 40));
    EXPECT_EQ(Vec2(inner->LocalPosition()), Vec2(-10, 40));

    panel->SetSize(Axis::X, 500);
    EXPECT_EQ(inner->Size(), Vec2(460, 40));
    EXPECT_EQ(inner->OffsetMin(), Vec2(10, 20));

    inner->SetPivot({0, 0});
    inner->SetLocalPosition({5, 6, 7});
    EXPECT_EQ(inner->LocalPosition(), Vec3(5, 6, 7));
    // With the pivot at 0 the position counts from the lower left anchor, at (-250, 0): 5 + 250 =
    // 255.
    EXPECT_EQ(inner->AnchoredPosition3D(), Vec3(255, 6, 7));

    inner->SetInset(Edge::Top, 15, 30);
    EXPECT_EQ(inner->LocalPosition().y + 30, 100 - 15);
    inner->SetSize(Axis::X, 100);
    EXPECT_EQ(inner->Size(), Vec2(100, 30));
    // The size less the span of the anchors: 100 - 500.
    EXPECT_EQ(inner->SizeDelta().x, -400);
}

TEST_F(LayoutRectTest, TellsSizeChangesOnce)
{
    Ref<LayoutRect> panel = Make(root), inner = Make(panel);
    auto listener = inner->Object()->Add<SizeListener>();
    runtime.Step();
    listener->calls = 0;

    inner->SetAnchors({0, 0}, {1, 1});
    // Changes the inner size a second time before the step, yet both are told in one call.
    panel->SetSizeDelta({7, 7});
    runtime.Step();
    EXPECT_EQ(listener->calls, 1);
    panel->SetAnchoredPosition({7, 7});
    runtime.Step();
    EXPECT_EQ(listener->calls, 1);

    // A copy hears of its own changes.
    auto copy = Clone(listener, panel->Object());
    runtime.Step();
    copy->calls = 0;
    panel->SetSizeDelta({9, 9});
    runtime.Step();
    EXPECT_EQ(copy->calls, 1);
}
