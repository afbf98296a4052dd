/*
 * Plays the bank heist with results that are settled beforehand: the player picks the bags, but
 * the order of the keys decides what they hold. The tests open bags, watch the sum on the screen
 * and check that the game ends only after COLLECT.
 */
#include "game/cells/BankHeistWindow.h"

#include "MiniGamesTest.h"
#include "game/attack/RewardPopup.h"

using namespace Game;
using testing::Contains, testing::Not;

namespace {

struct BankHeistTest : MiniGamesTest {
    BankHeistWindowData Heist(List<String> resultKeys)
    {
        AddRewardPopup(Get<ModuleManager>());
        BankHeistWindowData data{
            .ResultKeys = std::move(resultKeys), .RewardKey = "Large", .Bet = {3}, .PlayerName = "Ada"};
        // The sum already contains the bet. The window first shows 36,000 / 3 = 12,000 and
        // multiplies it later.
        data.RewardsAll["Large"] = {ItemDefinition(MoneyItem(), 36'000)};
        data.BankHeist.CollectCount = 3;
        for (const char* key : {"Small", "Medium", "Large"})
            data.BankHeist.Items.push_back({{}, key, {}, 4});
        return data;
    }

    void OpenBag(int32_t bag)
    {
        // Bags are numbered in the order in which their buttons are found below the shelves,
        // starting at 0.
        auto bags = FindByName("shelves")->FindAllBelow<Button>(true);
        player.Tap(UiToScreen(bags[size_t(bag)]->GetTransform()->Position()));
        player.Steps(10);
    }
};

}

TEST_F(BankHeistTest, EndsWithWhatTheRulesHaveGiven)
{
    auto game = Play(Heist({"Large", "Small", "Large", "Large"}), AddBankHeistWindow);
    EXPECT_THAT(player.VisibleTexts(), Contains("12,000"));
    // The second tap on bag 3 uses up no result. Three bags are open after this: Large, Small,
    // Large, one short of the three that win.
    for (int32_t bag : {3, 3, 7, 0}) // one is open already
        OpenBag(bag);
    player.Steps(180);
    EXPECT_THAT(player.VisibleTexts(), Contains("36,000")); // multiplied, but not yet won
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("COLLECT")));

    // The fourth result is the third Large, and it completes the set wherever the player looks for
    // it.
    OpenBag(11);
    player.Steps(180);
    EXPECT_FALSE(game.IsDone());
    ASSERT_TRUE(player.Press("COLLECT"));
    player.Steps(30);
    EXPECT_TRUE(game.IsDone());
}

TEST_F(BankHeistTest, EndsAlsoWithoutAnythingToOpen)
{
    // No result means no bag could ever complete a set, so the window has to reach COLLECT by
    // itself.
    auto game = Play(Heist({}), AddBankHeistWindow);
    player.Steps(180);
    EXPECT_TRUE(player.Press("COLLECT"));
    EXPECT_TRUE(game.IsDone());
}
