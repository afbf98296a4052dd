#include "preview/PreviewScene.h"

#include "engine/Runtime.h"
#include "engine/assets/Texture.h"
#include "engine/testing/TestDriver.h"

#include <gmock/gmock.h>

using namespace Engine;
using testing::Contains, testing::Not;

namespace {

class PreviewTest : public testing::Test {
protected:
    void SetUp() override
    {
        Preview::ShowPreviewScene();
        player.Steps(2);
    }

    Runtime runtime{{.manual = true, .seed = 1}};
    TestDriver player{runtime};
};

}

// The whole way of the engine: a registered view, its motions, touches and a picture.
TEST_F(PreviewTest, PlaysATurn)
{
    ASSERT_TRUE(player.Press("ROLL"));
    player.Steps(60 * 5);
    EXPECT_THAT(player.VisibleTexts(), Contains("🎲 42 / 50"));
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("12,000")));
    EXPECT_GT(runtime.TakePicture().EncodePng().size(), 10'000);
}

TEST_F(PreviewTest, ClaimsWhatAMissionBrings)
{
    ASSERT_TRUE(player.Press("goal"));
    player.Steps(30);
    ASSERT_TRUE(player.Press("CLAIM"));
    player.Steps(2);
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("CLAIM")));
    ASSERT_TRUE(player.Press("This week"));
    player.Steps(2);
    EXPECT_THAT(player.VisibleTexts(), Contains("Visit 5 friends"));
    ASSERT_TRUE(player.Press("close"));
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), Contains("🎲 63 / 50"));
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("Missions")));
}
