/*
 * Checks how daily tasks count what the player does, what their badge shows and how they are paid.
 * Actions reach the tasks from the board's outputs, upgrades and packs, and the tests listen to
 * the managers' events to see each change in its order. The day's tasks are replaced by known ones
 * before each test, as the expected numbers depend on them.
 */
#include "features/FeatureFixture.h"
#include "features/cards/GameCardsManager.h"
#include "features/missions/DailyQuestsWindow.h"
#include "features/missions/GameMissionsManager.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/city/GameCityManager.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "shared/board/Shields.h"
#include "shared/board/cells/PayingCells.h"

using namespace Game;
using namespace Profile;

namespace {

struct GameMissionsTest : FeatureFixture {
    // Gives the day's tasks fixed actions and a target of 5. The array below has three actions, so
    // the state may not hold more than three tasks. The storage begins after the change so that it
    // works with these tasks.
    GameMissionsTest()
    {
        MissionsState state = *missions.GetState();
        for (int32_t i = 0; i < state.DailyMissions.Count(); ++i) {
            state.DailyMissions[i].ActionType = actions[i];
            state.DailyMissions[i].TargetAmount = 5;
        }
        missions.SetState(state);
        Get<GameStorageManager>().Begin();
    }

    // A value of -1 asks the player to look without giving a number, 0 shows nothing new, and a
    // positive one counts finished tasks.
    int32_t Badge() const { return badges.GetNotificationState(BubbleNotificationType::DailyQuests); }
    int64_t Progress(int32_t mission) const
    {
        return missions.GetState()->DailyMissions[mission].ProgressCounter;
    }

    void TakeReward() // in the window above the tasks
    {
        player.Tap({360, 140});
        Seconds(3);
    }
    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }

    static constexpr GameActionType actions[] = {
        GameActionType::CellBusiness, GameActionType::CollectShields, GameActionType::CellBusiness};
    GameMissionsManager& missions = Get<GameMissionsManager>();
    GameBubbleNotificationManager& badges = Get<GameBubbleNotificationManager>();
    WindowsManager& windows = Get<WindowsManager>();
};

}

TEST_F(GameMissionsTest, WhatAThrowBringsCountsForTheFirstOpenTaskAlone)
{
    Get<GameMultiplierManager>().Begin(3);
    Board::ShieldCollectOutput shields(5);
    shields.ShieldsDropped = 2;
    // One throw that brings a visit to a business and then two shields. The order matters: the
    // business can finish a task, and the shields of the same throw then count for the next.
    auto play = [&] { Get<GamePlayManager>().ON_OUTPUTS.Invoke({Board::BusinessOutput(5), shields}, {}); };
    std::vector<int64_t> changes;
    missions.CHANGE_MISSION_STATE.Add(
        &context, [&](const DailyMissionState& mission) { changes.push_back(mission.ProgressCounter); });

    play();
    EXPECT_EQ(Progress(0), 3);
    EXPECT_EQ(Progress(1), 0);
    play(); // completes the first task, so the shields count for the second
    EXPECT_EQ(Progress(0), 5);
    EXPECT_EQ(Progress(1), 2); // the bet doesn't multiply shields
    EXPECT_EQ(Badge(), 1);
    for (int32_t i = 0; i < 3; ++i)
        play();
    EXPECT_EQ(Progress(2), 3);
    // The bet of 3 gives the first task 3, then 6, which is cut to 5. The shields go 2, 4 and
    // again 5 instead of 6. Only the fifth throw finds the third task open, and adds 3.
    EXPECT_THAT(changes, testing::ElementsAre(3, 5, 2, 4, 5, 3));
}

TEST_F(GameMissionsTest, TheBadgeAsksToLookUntilTheDaysTasksWereSeen)
{
    EXPECT_EQ(Badge(), -1);
    // The second round shows that having looked lasts only for the tasks of that time: a week
    // later the badge asks again.
    for (int32_t week = 0; week < 2; ++week) {
        windows.Open(DailyQuestsWindowData{});
        EXPECT_EQ(Badge(), 0);
        windows.CloseAll();
        runtime.Step(7 * 24 * 3600);
        Seconds(2);
        EXPECT_EQ(Badge(), -1);
    }
}

TEST_F(GameMissionsTest, OneTapPaysTheTaskAndWhatItsMedalsHaveReached)
{
    MissionsState state = *missions.GetState();
    // Just below the next weekly reward, so that the medals of the one finished task reach it.
    state.WeeklyScore = 95;
    state.DailyMissions[0].Completed = true;
    missions.SetState(state);
    Get<GameStorageManager>().Begin();
    int32_t paid = 0;
    missions.TASK_PAID.Add(&context, [&] { ++paid; });

    windows.Open(DailyQuestsWindowData{});
    Seconds(1);
    TakeReward(); // a reward of this week that wasn't collected yet
    // Read after the older reward was taken, so that the 4,000 below come from the task alone.
    int64_t money = Money();
    ASSERT_TRUE(player.Press("COLLECT"));
    player.Press("close"); // not before all is paid
    Seconds(5);
    EXPECT_EQ(Money(), money + 4'000);
    // The task's money has arrived, but the event waits for the weekly reward that the medals have
    // reached, and comes once that is taken too.
    EXPECT_EQ(paid, 0);
    TakeReward();
    EXPECT_EQ(Get<GameDiceProgressManager>().Amount(), 70);
    EXPECT_EQ(paid, 1);
    ASSERT_TRUE(player.Press("close"));
    EXPECT_EQ(windows.TotalOpened(), 0);
}

TEST_F(GameMissionsTest, UpgradesAndNewCardsCountToo)
{
    std::map<GameActionType, int32_t> counts;
    // Listens before anything is done, and adds up the counts for each action, because a pack may
    // report its cards in one call or in several.
    Get<GameMissionsProcessor>().PROGRESS.Add(
        &context, [&](GameActionType action, int32_t count) { counts[action] += count; });
    Item pack = CardPackItemTemplate{{}, "season_common"};
    Get<InventoryManager>().AddItem(pack, 1);
    auto cards = Get<GameCardsManager>().OpenPack(pack).Cards;
    ASSERT_TRUE(Get<GameCityManager>().TryUpgradeCityItem("Tarvono_1"));
    EXPECT_EQ(counts[GameActionType::UnitUpgrade], 1);
    EXPECT_EQ(counts[GameActionType::CollectCard], cards.size());
}
