/*
 * Checks that the tutorials take over settings from a test among players, and that a lesson holds
 * the window queue back only once it can really run.
 */
#include "features/tutorial/TutorialManager.h"

#include "app/kit/ZandorraManager.h"
#include "features/FeatureFixture.h"
#include "game/queue/WindowsQueueManager.h"
#include "sdk/remoteconfigs/AbConfig.h"
#include "ui/popups/ConfirmationPopup.h"

using namespace Game;

using TutorialManagerTest = FeatureFixture;

TEST_F(TutorialManagerTest, KnowsWhatATestAmongPlayersSays)
{
    auto tell = [this](const char* key, const char* data) {
        Get<ZandorraManager>().AB_CHANGED.Invoke({.key = key, .values = {{"$", Json::Parse(data)}}});
        return Get<TutorialManager>().AbData().OverrideProgressPanel;
    };
    EXPECT_FALSE(tell("OTHER", R"({"OverrideProgressPanel":true})"));
    EXPECT_TRUE(tell("TUTORIAL", R"({"OverrideProgressPanel":true})"));
    // The value from the call before stays in force.
    EXPECT_TRUE(tell("TUTORIAL", R"([])")); // it can't be read
}

TEST_F(TutorialManagerTest, ALessonThatWaitsForTheBoardKeepsNothingFromThePlayer)
{
    auto& tutorials = Get<TutorialManager>();
    auto& queue = Get<WindowsQueueManager>();
    Get<WindowsManager>().Open(ConfirmationPopupData{});
    tutorials.Save(TutorialType::Multiplier, 0);
    ASSERT_TRUE(tutorials.TryRun(TutorialType::Multiplier));
    Seconds(1);
    // The popup still covers the board, so the lesson waits and the queue may go on. Once the
    // popup is closed the lesson begins, and the answer changes.
    EXPECT_TRUE(queue.MayDisturb(Peace::Pause));
    Get<WindowsManager>().CloseAll();
    Seconds(1);
    EXPECT_FALSE(queue.MayDisturb(Peace::Pause));
}
