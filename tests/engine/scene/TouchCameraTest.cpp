/*
 * Touches and wheel turns are injected as input, the runtime is stepped by hand, and the tests
 * then check which ground point the camera looks at and how far it is zoomed. Input takes effect
 * in the step that follows it. The camera is tilted by 45 degrees, so a zoom of 5 reaches 5 *
 * sqrt(2), about 7.07, along the ground from the middle of the view to its upper edge, and the
 * expected boundaries build on that.
 */
#include "engine/scene/TouchCamera.h"

#include "engine/Runtime.h"
#include "engine/platform/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"

using namespace Engine;

namespace {

class TouchCameraTest : public testing::Test {
protected:
    TouchCameraTest()
    {
        auto object = SceneObject::Create("camera");
        object->GetTransform()->SetEulerAngles({45, 0, 0});
        object->Add<TouchInput>();
        helper = object->Add<FocusHelper>();
        // Nothing here adds a TouchCamera by name; it comes with the components added above.
        camera = object->Get<TouchCamera>();
        camera->boundaryMin = {-8, -12};
        camera->boundaryMax = {8, 12};
        camera->Show({0, 0, 0}, 5);
    }

    void Step(int frames = 1)
    {
        for (int i = 0; i < frames; ++i)
            runtime.Step(1 / 60.f);
    }

    static void ExpectNear(const Vec3& a, const Vec3& b, float tolerance = 0.01f)
    {
        EXPECT_LT(glm::distance(a, b), tolerance) << ToString(a) << " instead of " << ToString(b);
    }

    // Declared first, so that the runtime exists before the constructor creates objects and is
    // destroyed after the references.
    Runtime runtime{{.manual = true}};
    Ref<TouchCamera> camera;
    Ref<FocusHelper> helper;
};

}

TEST_F(TouchCameraTest, TheGroundFollowsTheFinger)
{
    auto under = [&](Vec2 point) {
        return camera->GroundPoint(camera->Object()->Get<Camera>()->ScreenRay(point));
    };
    // The number doesn't fit into 32 bits, so it also checks that it is nowhere cut short.
    constexpr int64_t finger = int64_t(1) << 40; // some phones number them by address
    Vec3 held = under({360, 640});
    Input::InjectTouch(finger, TouchPhase::Began, {360, 640});
    Step();
    Input::InjectTouch(finger, TouchPhase::Moved, {300, 700});
    Step();
    // The ground point first touched must lie under the finger again at its new place.
    ExpectNear(under({300, 700}), held);

    Input::InjectTouch(finger, TouchPhase::Moved, {360, -5000});
    Step();
    Input::InjectTouch(finger, TouchPhase::Ended, {360, -5000});
    // A second is enough for the camera to come back from a drag far beyond the edge. It ends at
    // 12 - 7.07, about 4.93.
    Step(60);
    EXPECT_NEAR(camera->LookedAt().z, 12 - 5 * std::sqrt(2.f), 0.01f); // nothing beyond the boundary shows
}

TEST_F(TouchCameraTest, GlidesOnAfterADragUnlessTheFingerRests)
{
    for (bool rests : {false, true}) {
        Input::InjectTouch(1, TouchPhase::Began, {360, 640});
        Step();
        Input::InjectTouch(1, TouchPhase::Moved, {360, 620});
        // The extra frame without movement is the rest, after which letting go must not start a
        // glide.
        Step(rests ? 2 : 1);
        float z = camera->LookedAt().z;
        Input::InjectTouch(1, TouchPhase::Ended, {360, 620});
        Step(60);
        EXPECT_EQ(camera->LookedAt().z > z + 0.1f, !rests);
    }
}

TEST_F(TouchCameraTest, APauseWhileItGlidesDoesNotThrowItFarAway)
{
    // Otherwise the boundaries would hide a camera that flies too far.
    camera->useBounding = false;
    Input::InjectTouch(1, TouchPhase::Began, {360, 640});
    Step();
    Input::InjectTouch(1, TouchPhase::Moved, {360, 620});
    Input::InjectTouch(1, TouchPhase::Ended, {360, 620});
    Step();
    // One frame of ten minutes. The drag of 20 pixels in a frame makes roughly 13 units a second
    // on the ground, which would come to about 8000 units if simply multiplied by this time.
    runtime.Step(600);
    ExpectNear(camera->LookedAt(), {0, 0, 0}, 5);
}

TEST_F(TouchCameraTest, ATurnedViewKeepsWithinTheBoundariesToo)
{
    // Turned by 90 degrees, the view has its long side along X, so that limit becomes 8 - 7.07,
    // about 0.93.
    camera->GetTransform()->SetEulerAngles({45, 90, 0});
    camera->Show({20, 0, 0}, 5);
    camera->RecomputeBoundaries();
    ExpectNear(camera->LookedAt(), {8 - 5 * std::sqrt(2.f), 0, 0});
}

TEST_F(TouchCameraTest, TouchesOfWidgetsLeaveTheSceneAlone)
{
    SceneObject::Create("canvas")->Add<Toucher>();
    SceneObject::Create("button", FindByName("canvas"))->Add<Graphic>();
    Input::InjectTouch(1, TouchPhase::Began, {360, 640});
    Input::InjectWheel(1);
    Step();
    // A touch belongs to the widget it began on, so moving it later doesn't drag the scene either.
    Input::InjectTouch(1, TouchPhase::Moved, {300, 700});
    Step();
    ExpectNear(camera->LookedAt(), {0, 0, 0});
    EXPECT_NEAR(camera->Zoom(), 5, 0.01f);
}

TEST_F(TouchCameraTest, ADisabledEventSystemLocksIt)
{
    auto events = SceneObject::Create("events")->Add<EventSystem>();
    Input::InjectTouch(1, TouchPhase::Began, {360, 640});
    Step();
    events->SetEnabled(false);
    Input::InjectTouch(1, TouchPhase::Moved, {300, 700});
    Input::InjectWheel(1);
    Step();
    events->SetEnabled(true);
    // The touch was held through the lock and must not take up its drag again afterwards.
    Input::InjectTouch(1, TouchPhase::Moved, {200, 700});
    Step();
    ExpectNear(camera->LookedAt(), {0, 0, 0});
    EXPECT_NEAR(camera->Zoom(), 5, 0.01f);
}

TEST_F(TouchCameraTest, PinchAndWheelZoomWithinTheRange)
{
    Input::InjectTouch(1, TouchPhase::Began, {300, 640});
    Input::InjectTouch(2, TouchPhase::Began, {400, 640});
    Step();
    Input::InjectTouch(2, TouchPhase::Moved, {380, 640});
    Step();
    // The fingers close in from 100 to 80 pixels, and 5 * 100 / 80 is 6.25.
    EXPECT_NEAR(camera->Zoom(), 6.25f, 0.01f);
    // The middle between the fingers moves by 10 pixels, so a small shift of the view is allowed.
    ExpectNear(camera->LookedAt(), {0, 0, 0}, 0.2f);

    Input::InjectTouch(1, TouchPhase::Ended, {300, 640});
    Input::InjectTouch(2, TouchPhase::Ended, {380, 640});
    Step(2);
    Input::InjectWheel(100);
    Step();
    // However far the wheel turns, the zoom stops at 4.
    EXPECT_NEAR(camera->Zoom(), 4, 0.01f);
}

TEST_F(TouchCameraTest, ReturnsFromBeyondTheBoundariesAfterTheWheelToo)
{
    camera->overdragMargin = 2;
    // Starts right at the limit for zoom 5. The wheel widens the view to 5.4, whose limit is
    // lower, about 4.36 instead of 4.93. The margin allows the camera to be beyond it, but not to
    // stay there.
    camera->Show({0, 0, 12 - 5 * std::sqrt(2.f)}, 5);
    Input::InjectWheel(-1);
    Step(60);
    EXPECT_NEAR(camera->LookedAt().z, 12 - 5.4f * std::sqrt(2.f), 0.01f);
}

TEST_F(TouchCameraTest, GlidesToATarget)
{
    helper->Focus({2, 1, 20}, {.zoom = 3, .seconds = 0.5f, .ease = Ease::Linear});
    // Half a second is 30 frames. After 16 the zoom has gone 16/30 of the way from 5 to 3, to
    // about 3.93; after 32 the move is over.
    Step(16);
    EXPECT_NEAR(camera->Zoom(), 4, 0.1f);
    Step(16);
    EXPECT_FALSE(helper->IsMoving());
    Vec3 seen = camera->Object()->Get<Camera>()->WorldToScreen({2, 1, 20});
    // The target lies beyond the boundary and above the ground, and is still brought to the middle
    // of the screen, as clampEnd is not set.
    ExpectNear({seen.x, seen.y, 0}, {360, 640, 0}, 0.1f);

    // With no duration the move is done within the call, so no step is needed.
    helper->Focus({0, 0, 20}, {.zoom = 4, .seconds = 0, .clampEnd = true});
    EXPECT_NEAR(camera->LookedAt().z, 12 - 4 * std::sqrt(2.f), 0.01f);
    EXPECT_NEAR(camera->Zoom(), 4, 0.01f);
}
