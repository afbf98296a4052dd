/*
 * Plays a preview game by touch and checks what a player would see. The fixture shows the scene on
 * a runtime that is stepped by hand; each test then presses something through the driver, steps
 * until the motions are over and reads the visible texts or the pixels of a picture. The last test
 * needs no scene: it builds the views alone and checks them on several screen sizes.
 */
#include "preview/PreviewScene.h"

#include "engine/Runtime.h"
#include "engine/assets/Texture.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/scene/Camera.h"
#include "engine/testing/TestDriver.h"
#include "engine/testing/ViewCheck.h"
#include "preview/AskPopup.h"
#include "preview/BoardView.h"
#include "preview/Hud.h"
#include "preview/MissionsWindow.h"
#include "preview/RewardPopup.h"
#include "preview/Scenery.h"
#include "preview/ShopWindow.h"
#include "ui/windows/ModuleManager.h"

#include <gmock/gmock.h>

using namespace Engine;
using testing::Contains, testing::IsEmpty, testing::Not;

namespace {

class PreviewTest : public testing::Test {
protected:
    void SetUp() override
    {
        Preview::ShowPreviewScene();
        player.Steps(2);
    }

    // The driver keeps to this runtime, so the runtime must be declared first. The fixed seed
    // makes a roll repeatable, on which the exact texts below depend.
    Runtime runtime{{.manual = true, .seed = 1}};
    TestDriver player{runtime};
};

}

// The whole way of the engine: a registered view, its motions, touches and a picture.
TEST_F(PreviewTest, PlaysATurn)
{
    ASSERT_TRUE(player.Press("ROLL"));
    player.Steps(60 * 5);
    // Contains compares whole texts, so a longer text with these characters in it would not do.
    EXPECT_THAT(player.VisibleTexts(), Contains("🎲 42 / 50"));
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("12,000")));
    EXPECT_GT(runtime.TakePicture().EncodePng().size(), 10'000);
}

// Neither a shop nor what is drawn in the wrong order.
TEST_F(PreviewTest, NothingHidesACell)
{
    auto board = FindAnywhere<Preview::BoardView>();
    auto camera = FindAnywhere<Camera>();
    Texture picture = runtime.TakePicture();
    for (int32_t cell = 0; cell < board->cellCount; ++cell) {
        for (float x : {-0.15f, 0.15f}) { // beside the sign
            Vec3 place = camera->WorldToScreen(board->cells[cell]->ToWorld({x, 0.1f, -0.37f}));
            // Screen places count from the bottom and picture rows from the top: y = 0 is row
            // Height() - 1. The index is that row times the width, plus the column.
            auto pixel = size_t(picture.Height() - 1 - int32_t(place.y)) * picture.Width() + size_t(place.x);
            EXPECT_EQ(ToString(picture.Pixels()[pixel]), ToString(Preview::Paints::cream)) << cell;
        }
    }
}

TEST_F(PreviewTest, ClaimsWhatAMissionBrings)
{
    ASSERT_TRUE(player.Press("goal"));
    player.Steps(30);
    ASSERT_TRUE(player.Press("CLAIM"));
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), Contains("+20"));
    ASSERT_TRUE(player.Press("COLLECT"));
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("CLAIM")));
    ASSERT_TRUE(player.Press("This week"));
    player.Steps(2);
    EXPECT_THAT(player.VisibleTexts(), Contains("Visit 5 friends"));
    ASSERT_TRUE(player.Press("close"));
    player.Steps(30);
    // A roll leaves 42 dice, so a game starts with 43; the mission's 20 make 63.
    EXPECT_THAT(player.VisibleTexts(), Contains("🎲 63 / 50"));
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("Missions")));
}

TEST_F(PreviewTest, SellsDiceAsLongAsThereIsMoney)
{
    ASSERT_TRUE(player.Press("getMoney"));
    player.Steps(30);
    ASSERT_TRUE(player.Press("💵 5,000"));
    ASSERT_TRUE(player.Press("💵 5,000"));
    // Two packs have taken 10,000 of the 12,000, and 2,000 can't pay for a third. The press itself
    // must still succeed, but it changes neither money nor dice: 43 + 2 * 30 = 103.
    ASSERT_TRUE(player.Press("💵 5,000")); // locked by now
    ASSERT_TRUE(player.Press("close"));
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("🎲 103 / 50"));
    EXPECT_THAT(player.VisibleTexts(), Contains("2,000"));
}

TEST_F(PreviewTest, SaysWhenTheAccountIsOutOfReach)
{
    ASSERT_TRUE(player.Press("Mira"));
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), Contains("Your account"));
}

TEST(PreviewViews, CanBeUsedOnEveryScreen)
{
    TemporaryRoot root;
    for (Vec2 size : {Vec2(720, 1280), Vec2(1080, 2400), Vec2(1536, 2048), Vec2(1600, 900)}) {
        // Each size gets its own runtime and modules, which are gone before the next size begins.
        Runtime runtime({.manual = true, .width = int32_t(size.x), .height = int32_t(size.y)});
        Game::ModuleManager modules;
        for (auto add : {Preview::AddHud, Preview::AddAskPopup, Preview::AddMissionsWindow,
                 Preview::AddRewardPopup, Preview::AddShopWindow})
            add(modules);
        EXPECT_THAT(CheckViews(runtime, root.path + "/views.png"), IsEmpty()) << size.x;
    }
}
