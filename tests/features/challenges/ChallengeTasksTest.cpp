#include "features/FeatureFixture.h"
#include "game/EditSettings.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/rewards/PictureFrame.h"
#include "ui/windows/WindowId.h"

using namespace Game;
using testing::Contains;
using testing::Not;

namespace {

// The safe of the fourth day needs three of four tasks: 60 throws, 10 laps, 30 shops, 10 shields.
struct ChallengeTasksTest : FeatureFixture {
    explicit ChallengeTasksTest(const char* queue = "{}") : FeatureFixture(queue)
    {
        runtime.Step(3 * 24 * 3600);
        Seconds(2);
    }

    // Lets the tasks count an action so many times, as if the player had played for a while.
    void Do(GameActionType action, int32_t count)
    {
        Get<GameMissionsProcessor>().Count(action, count);
        Seconds(1);
    }

    void Press(const char* button)
    {
        EXPECT_TRUE(player.Until([&] { return player.Press(button); }, 5)) << button;
    }

    // Tells whether the challenge's button asks the player to look.
    bool HasBadge()
    {
        for (const Ref<HudItemView>& item : lobby->rightItems->Object()->FindAllBelow<HudItemView>()) {
            if (item->title->GetText().ends_with("/3"))
                return item->news->Object()->IsActive();
        }
        return false;
    }

    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }
};

// New challenges show themselves as soon as the player is back at the board.
struct NewChallengeTest : ChallengeTasksTest {
    NewChallengeTest()
        : ChallengeTasksTest(R"({"Groups": [{"Triggers": [{"Trigger": "Board"}],
            "Windows": [{"Window": "ChallengeTasksWindow"}]}]})")
    {}
};

}

TEST_F(ChallengeTasksTest, EachTaskBringsAStickUntilTheSafeExplodes)
{
    Do(GameActionType::DiceRoll, 60);
    Do(GameActionType::PassLap, 4);
    Press("1/3");
    Press("COLLECT");
    Press("close");
    Seconds(1);
    EXPECT_EQ(Money(), 14'000);

    EditSettings(Get<GameSettingsManager>(), "ChallengeEventScope", R"("TitleMainReward")",
        R"("HeaderMainReward": "MedalFrame", "TitleMainReward")");
    Do(GameActionType::PassLap, 6);
    Do(GameActionType::CellBusiness, 31);
    Press("3/3");
    Press("pick"); // chooses the dice
    EXPECT_TRUE(
        player.Until([&] { return Get<WindowsManager>().IsOpened(WindowId::RewardVariationsPopup); }));
    EXPECT_TRUE(FindAnywhere<PictureFrame>());
    Press("COLLECT");
    Seconds(4);
    EXPECT_EQ(Money(), 26'000);
    EXPECT_EQ(Get<GameDiceProgressManager>().Amount(), 62);
    EXPECT_THAT(player.VisibleTexts(), Contains("3/3")); // there is a task left

    Do(GameActionType::CollectShields, 10);
    Press("3/3");
    Press("COLLECT");
    Seconds(4);
    EXPECT_EQ(Money(), 34'000);
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("3/3")));
}

TEST_F(ChallengeTasksTest, ItBeginsAnewAtMidnightWhateverIsOpen)
{
    Press("0/3");
    Press("close");
    Seconds(1);
    EXPECT_FALSE(HasBadge());
    Do(GameActionType::DiceRoll, 60);
    Press("1/3");
    runtime.Step(12 * 3600);
    Seconds(3);
    EXPECT_FALSE(Get<WindowsManager>().IsOpened(WindowId::ChallengeTasksWindow));
    Press("COLLECT"); // the reward of tasks that were finished just before midnight
    Seconds(4);
    EXPECT_EQ(Money(), 14'000);
    EXPECT_THAT(player.VisibleTexts(), Contains("0/3"));
    EXPECT_TRUE(HasBadge());
}

TEST_F(ChallengeTasksTest, AtMidnightTheSafeAsksNoMore)
{
    Do(GameActionType::DiceRoll, 60);
    Do(GameActionType::PassLap, 10);
    Do(GameActionType::CellBusiness, 30);
    int64_t dices = Get<GameDiceProgressManager>().Amount();
    Press("3/3");
    auto& windows = Get<WindowsManager>();
    EXPECT_TRUE(player.Until([&] { return windows.IsOpened(WindowId::ChooseOneRewardPopup); }));
    runtime.Step(12 * 3600);
    Seconds(3);
    EXPECT_FALSE(windows.IsOpened(WindowId::ChooseOneRewardPopup));
    Press("COLLECT"); // for the tasks
    Seconds(4);
    Press("COLLECT"); // the first of the prizes between which the player didn't choose
    Seconds(4);
    EXPECT_EQ(windows.TotalOpened(), 0);
    EXPECT_GT(Get<GameDiceProgressManager>().Amount(), dices);
}

TEST_F(ChallengeTasksTest, WhatWasNotTakenInTimeArrives)
{
    Do(GameActionType::DiceRoll, 60);
    runtime.Step(12 * 3600);
    Seconds(3);
    Press("COLLECT");
    Seconds(4);
    EXPECT_EQ(Money(), 14'000);
}

TEST_F(NewChallengeTest, ComesAfterThePrizesOfTheLastOne)
{
    auto& windows = Get<WindowsManager>();
    Do(GameActionType::DiceRoll, 60);
    Press("TASKS");
    runtime.Step(12 * 3600);
    Seconds(1);
    Press("close");
    Seconds(2);
    EXPECT_TRUE(windows.IsOpened(WindowId::RewardVariationsPopup));
    Press("COLLECT");
    Seconds(2);
    Press("TASKS");
    Seconds(1);
    Press("close");
    Seconds(2);
    EXPECT_TRUE(windows.IsOpened(WindowId::ChallengeTasksWindow));
}
