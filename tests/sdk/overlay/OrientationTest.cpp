/*
 * Locks an injected 1280 by 720 screen to portrait and releases it again, checking which
 * orientation follows, what size the screen then has and how many size changes are reported.
 */
#include "engine/assets/Assets.h"
#include "sdk/KitTest.h"
#include "sdk/overlay/OrientationLocker.h"
#include "sdk/overlay/ScreenSizeEventManager.h"

using namespace ZandorraSDK;
using enum Engine::ScreenOrientation;

struct OrientationTest : KitTest {
    OrientationTest()
    {
        Screen::Inject(1280, 720);
        // The handler is added before the first Step, so a change reported in that step counts
        // towards the 3 expected later.
        ScreenSizeEventManager::Instance()->SCREEN_SIZE_CHANGED.Add(&context, [this] { ++changes; });
        runtime.Step();
    }

    ScreenOrientation After(bool isLocked, OrientationLocker& locker)
    {
        EXPECT_TRUE(locker.LockPortraitMode(isLocked));
        // Asking again for the state already set returns false.
        EXPECT_FALSE(locker.LockPortraitMode(isLocked));
        runtime.Step();
        runtime.Step();
        return Screen::Orientation();
    }

    int32_t changes = 0;
};

TEST_F(OrientationTest, ALockedScreenIsUprightAndThenAsBefore)
{
    OrientationLocker locker;
    EXPECT_EQ(After(true, locker), Portrait);
    EXPECT_EQ(Screen::Area().Size(), Vec2(720, 1280));
    EXPECT_EQ(After(false, locker), LandscapeLeft);
    EXPECT_EQ(changes, 3);
}

TEST_F(OrientationTest, TheBuildMayNameAnotherOrientationForAfterwards)
{
    Assets::Add(
        "PreBuildSettings", [] { return std::make_unique<TextAsset>(R"({"defaultOrientation":2})"); });
    OrientationLocker locker;
    EXPECT_EQ(After(true, locker), Portrait);
    EXPECT_EQ(After(false, locker), LandscapeRight);
}
