#include "features/challenges/GameChallengeTasksManager.h"
#include "features/missions/GameMissionsManager.h"
#include "game/boosters/FreeThrowsManager.h"
#include "game/items/GameBoosterManager.h"
#include "sdk/time/INtpTimer.h"
#include "start/KilledGame.h"

using namespace Game;

namespace {

struct WrongClockTest : KilledGame {
    WrongClockTest() : KilledGame({.queue = "{}"}) {}

    double HoursUntil(DateTime time)
    {
        return (time - GetRunning<INtpTimer>().GetTime().dateTime).TotalHours();
    }
};

}

TEST_F(WrongClockTest, NothingWaitsForADayThatWasNeverThere)
{
    constexpr double year = 365 * 24 * 3600;
    Kill(year);
    GetRunning<InventoryManager>().AddItem(BoosterItemTemplate{.BoosterKey = "double_money"}, 1);
    GetRunning<FreeThrowsManager>().Owe(TimeSpan::FromMinutes(5));
    GetRunning<FreeThrowsManager>().Pay();
    player->Steps(60);
    ASSERT_TRUE(GetRunning<GameBoosterManager>().GetActive<BoardMoneyBooster>());

    Kill(-year);
    EXPECT_LE(GetRunning<GameMissionsManager>().GetTimeLeft().TotalHours(), 24);
    auto challenges = GetRunning<GameChallengeTasksManager>().GetChallenges();
    ASSERT_EQ(challenges.Count(), 1);
    EXPECT_LE(HoursUntil(challenges[0].ExpiresAt), 24);
    auto booster = GetRunning<GameBoosterManager>().GetActive<BoardMoneyBooster>();
    ASSERT_TRUE(booster);
    EXPECT_LE(HoursUntil(booster->ExpiresAt), 1);
    auto free = GetRunning<GameDiceProgressManager>().UnlimitExpiresAt();
    ASSERT_TRUE(free);
    EXPECT_LE(HoursUntil(*free), 1);
}
