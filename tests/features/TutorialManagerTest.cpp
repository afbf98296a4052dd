#include "features/tutorial/TutorialManager.h"

#include "app/kit/ZandorraManager.h"
#include "features/FeatureFixture.h"
#include "sdk/remoteconfigs/AbConfig.h"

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
    EXPECT_TRUE(tell("TUTORIAL", R"([])")); // it can't be read
}
