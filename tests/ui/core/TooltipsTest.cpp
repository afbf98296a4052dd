/*
 * Puts a target on the HUD, shows a tooltip for it and checks where the bubble lies and when it
 * goes. A tooltip must stay on the screen without covering its target. One that is showing keeps
 * others out until a touch or its time ends it.
 */
#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "ui/UITest.h"
#include "ui/core/GameTooltipsManager.h"

using namespace Game;
using testing::Contains, testing::IsEmpty;

namespace {

class TooltipsTest : public UITest {
protected:
    Ref<SceneObject> AddTarget(Place place)
    {
        auto layer = Get<UILayers>().GetLayer(UILayer::HUD).GetCanvas()->Object();
        Ref<SceneObject> target = SceneObject::Create("target", layer);
        place.Sized(120, 120).ApplyTo(*target->Add<LayoutRect>());
        target->Add<Image>();
        return target;
    }

    GameTooltipsManager& tooltips() { return Get<GameTooltipsManager>(); }
};

}

TEST_F(TooltipsTest, StayInSightAtEveryEdge)
{
    for (Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 0), Vec2(1, 1), Vec2(0.5f, 1), Vec2(0.5f, 0)}) {
        // With anchors and pivot at the same point the target lies flush with that edge, where the
        // bubble has the least room.
        Ref<SceneObject> target = AddTarget({.anchorMin = corner, .anchorMax = corner, .pivot = corner});
        tooltips().ShowTooltip({.Target = target}, "Opens when you have collected all stars of this city");
        player.Steps(30);
        Rect screen(0, 0, Screen::Width(), Screen::Height());
        auto view = FindAnywhere<TooltipView>();
        auto corners = view->bubble->WorldCorners();
        // Two opposite corners are enough for an upright rectangle.
        EXPECT_TRUE(screen.Contains(UiToScreen(corners[0])) && screen.Contains(UiToScreen(corners[2])));
        EXPECT_FALSE(view->bubble->ContainsScreenPoint(UiToScreen(target->GetTransform()->Position())));
        // A tooltip still showing would refuse the next one, and the next round would measure the
        // old bubble.
        DestroyNow(view->Object());
    }
}

TEST_F(TooltipsTest, GoAtATouchOrAfterAWhile)
{
    Ref<SceneObject> target = AddTarget({});
    tooltips().ShowTooltip({.Target = target}, "first");
    tooltips().ShowTooltip({.Target = target}, "second"); // refused
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), testing::ElementsAre("first"));
    player.Tap({5, 5});
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), IsEmpty());

    tooltips().ShowTooltip({.Target = target}, "second");
    // Untouched, it is still there after 100 steps and must be gone by 160.
    player.Steps(100);
    EXPECT_THAT(player.VisibleTexts(), Contains("second"));
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), IsEmpty());
}
