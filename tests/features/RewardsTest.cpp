/*
 * Checks that what a player wins is paid exactly once, whether he collects it, the game ends in
 * between or auto play closes the window. The tests open reward windows, let time pass in steps
 * and press buttons as a player would. Owned puts the balance into one line, and StartAnew returns
 * to the stored state, which separates what has been saved from what was only on the screen.
 */
#include "app/helpers/ItemsHelper.h"
#include "features/FeatureFixture.h"
#include "features/gifts/GiftLetterWindow.h"
#include "game/items/GameChestManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/ChooseOneRewardPopup.h"
#include "game/rewards/OpenChestRewardWindow.h"
#include "game/rewards/RewardWindow.h"
#include "game/rewards/RewardsTooltip.h"
#include "ui/core/GameTooltipsManager.h"

using namespace Game;
using testing::Contains, testing::ElementsAre, testing::Not;

namespace {

struct RewardsTest : FeatureFixture {
    RewardsTest() { Get<AppStateManager>().SwitchToState(AppState::OfflineGame); }

    // Counts only the booster and the chest declared below, so other kinds the player may get
    // don't show up in the line.
    std::string Owned()
    {
        auto& inventory = Get<InventoryManager>();
        return fmt::format("{} money, {} dice, {} boosters, {} chests", inventory.GetItemAmount(MoneyItem()),
            Get<GameDiceProgressManager>().Amount(), inventory.GetItemAmount(booster),
            inventory.GetItemAmount(chest));
    }

    // Starts from the stored state, as after a sudden end.
    void StartAnew()
    {
        Get<GameStorageManager>().Restore();
        Get<GameStorageManager>().Begin();
    }

    const Item booster = BoosterItemTemplate{.BoosterKey = "unknown"};
    const Item chest = ChestItemTemplate{.ChestKey = "wood"};
    WindowsManager& windows = Get<WindowsManager>();
};

}

TEST_F(RewardsTest, WhatIsWonComesOnceWheneverTheGameEnds)
{
    ASSERT_EQ(Owned(), "10000 money, 50 dice, 0 boosters, 1 chests");
    // Each round ends the game a little later: the first before any step, the second right after
    // the press, the sixth 120 steps after it. The sums run on through all the rounds, so a reward
    // that was lost or paid twice would show.
    for (int32_t i = 1; i <= 6; ++i) {
        windows.Open(RewardWindowData{
            .Items = Get<GameItemsManager>().Owe({{MoneyItem(), 100}, {DiceItem(), 2}, {booster, 1}})});
        if (i > 1) {
            player.Steps(90);
            ASSERT_TRUE(player.Press("COLLECT"));
            // The button may be gone by now, so the result isn't checked. What counts is that a
            // second press doesn't pay again.
            player.Press("COLLECT");
            player.Steps(30 * (i - 2));
        }
        StartAnew();
        EXPECT_EQ(Owned(),
            fmt::format("{} money, {} dice, {} boosters, 1 chests", 10'000 + 100 * i, 50 + 2 * i, i));
        // Nobody pressed the button in the first round, so the window has to be closed here. In
        // the later rounds it must go by itself.
        if (i == 1)
            windows.CloseAll();
        player.Steps(180);
        EXPECT_EQ(windows.TotalOpened(), 0);
    }
}

TEST_F(RewardsTest, NobodyHasToCollectWhileTheDiceThrowThemselves)
{
    Get<PlayerModel>().SetAuto(true);
    windows.Open(RewardWindowData{.Items = Get<GameItemsManager>().Owe({{MoneyItem(), 100}})});
    player.Steps(180);
    // The window is still there after 180 steps, so the player can see what he got, and gone after
    // 360 without a press.
    EXPECT_EQ(windows.TotalOpened(), 1);
    player.Steps(180);
    EXPECT_EQ(windows.TotalOpened(), 0);
    EXPECT_EQ(Owned(), "10100 money, 50 dice, 0 boosters, 1 chests");
}

TEST_F(RewardsTest, AChestOpensAfterTheWindowThatBroughtIt)
{
    Item skin = SkinItemTemplate{.SkinKey = "gold"}; // no cell of the window can show a skin
    Task<> chain =
        windows.ShowChain(RewardWindowData{.Items = Get<GameItemsManager>().Owe({{chest, 2}, {skin, 1}})});
    // Two chests mean two chest windows, one after the other. The chain isn't done until the last
    // of them has been collected.
    for (WindowId window :
        {RewardWindowData::Id(), OpenChestRewardWindowData::Id(), OpenChestRewardWindowData::Id()}) {
        player.Steps(240);
        EXPECT_TRUE(windows.IsOpened(window));
        EXPECT_FALSE(chain.IsDone());
        ASSERT_TRUE(player.Press("COLLECT"));
    }
    player.Steps(180);
    EXPECT_TRUE(chain.IsDone());
    // Each wooden chest holds 6,000 money: 10,000 + 2 * 6,000 = 22,000. Both new chests are used
    // up, and the one from the beginning is left.
    EXPECT_THAT(Owned(), testing::StartsWith("22000 money"));
    EXPECT_THAT(Owned(), testing::EndsWith("1 chests"));
}

TEST_F(RewardsTest, AChestIsGoneAndItsContentThereFromTheFirstMomentOn)
{
    windows.Open(OpenChestRewardWindowData{.Chest = chest});
    // Nothing has been collected after five steps, yet the chest must already be gone from the
    // stored state and its 6,000 money be there.
    player.Steps(5);
    StartAnew();
    std::string owned = Owned();
    EXPECT_THAT(owned, testing::StartsWith("16000 money"));
    EXPECT_THAT(owned, testing::EndsWith("0 chests"));
    // The next chest is drawn with other random numbers.
    EXPECT_GT(Get<GameChestManager>().GetState()->Random->SubIteration, 0);
    // The window is still open after the new start. Collecting now must leave the balance as it
    // is.
    player.Steps(240);
    ASSERT_TRUE(player.Press("COLLECT"));
    player.Steps(180);
    EXPECT_EQ(Owned(), owned);

    windows.Open(OpenChestRewardWindowData{.Chest = chest}); // he has none left
    EXPECT_EQ(windows.TotalOpened(), 0);
}

TEST_F(RewardsTest, AChestTellsWhatCanBeInIt)
{
    Item gold = ChestItemTemplate{.ChestKey = "gold"};
    auto tooltip = Get<GameTooltipsManager>().ShowTooltip<RewardsTooltipView>({});
    tooltip->SetItems({{.Item = {MoneyItem(), 5}}, {.Item = {gold, 1}}});
    const Rewards& hopes = tooltip->rewards->Items();
    ASSERT_EQ(hopes.size(), 4);
    // The 5 money given directly and the 20,000 from the gold chest become one entry.
    EXPECT_EQ(hopes[0].Item.ToString(), "MoneyItemTemplate 20005");
    EXPECT_EQ(hopes[1].Item.ToString(), "DiceItemTemplate 3");
    // For a range, the item carries the least amount and MaxAmount the most, here 3 to 8 dice.
    EXPECT_EQ(hopes[1].MaxAmount, 8);
    EXPECT_EQ(hopes[2].Item.ToString(), "CardPackItemTemplate 1");
}

TEST_F(RewardsTest, ALetterPaysOnceUnlessItHasExpired)
{
    // FinishAt isn't set yet, which counts as expired, so the window doesn't open at first.
    GiftInfo gift{.Title = "GIFT_WELCOME_TITLE", .LetterSkin = "unknown", .Items = {{MoneyItem(), 2000}}};
    windows.Open(GiftLetterWindowData{.Gift = gift});
    EXPECT_EQ(windows.TotalOpened(), 0);

    gift.FinishAt = DateTime::Max();
    windows.Open(GiftLetterWindowData{.Gift = gift});
    player.Steps(120);
    EXPECT_THAT(player.VisibleTexts(), Contains("Welcome to town!"));
    EXPECT_THAT(player.VisibleTexts(), Contains("2,000"));
    ASSERT_TRUE(player.Press("COLLECT"));
    player.Press("COLLECT");
    player.Steps(180);
    EXPECT_EQ(Owned(), "12000 money, 50 dice, 0 boosters, 1 chests");
    EXPECT_EQ(windows.TotalOpened(), 0);
}

TEST_F(RewardsTest, OnlyTheFirstChoiceCounts)
{
    ChooseOneRewardPopupData question{.Choices = {{{DiceItem(), 300}}, {{MoneyItem(), 2'000'000}}}};
    question.Target = lobby->playButton->GetTransform();
    auto answer = windows.Ask(question);
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), Contains("2M"));
    auto picks = FindByName("choices")->FindAllBelow<Button>(true);
    // The second choice is tapped first. The expected 1 can then come neither from the later tap
    // nor from a result that was left at zero.
    player.Tap(UiToScreen(picks[1]->GetTransform()->Position()));
    player.Tap(UiToScreen(picks[0]->GetTransform()->Position()));
    player.Steps(60);
    ASSERT_TRUE(answer.IsDone());
    EXPECT_EQ(answer.Result().Chosen, 1);
}
