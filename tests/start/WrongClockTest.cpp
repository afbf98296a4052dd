/*
 * Moves the clock ahead, lets the game make its deadlines and gifts there, and moves it back
 * again. Kill() takes the change in seconds, and a negative one goes back in time. After the
 * return no deadline may lie further off than its usual length, and what was taken on the wrong
 * day must count as taken today.
 */
#include "features/calendar/GameCalendarManager.h"
#include "features/challenges/GameChallengeTasksManager.h"
#include "features/missions/GameMissionsManager.h"
#include "features/thimbles/GameThimblesManager.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/boosters/FreeThrowsManager.h"
#include "game/items/GameBoosterManager.h"
#include "game/shop/GameOffers.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/shop/logics/OfferProgressChainService.h"
#include "sdk/shop/logics/OfferTaskChainService.h"
#include "sdk/shop/logics/StampsService.h"
#include "sdk/time/INtpTimer.h"
#include "start/KilledGame.h"

using namespace Game;

namespace {

struct WrongClockTest : KilledGame {
    WrongClockTest() : KilledGame({.queue = "{}"}) {}

    // Measured by the game's own clock. A time that has passed gives a negative number, so the
    // upper bounds below hold for it too.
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
    // Owed first and then paid, which starts the five minutes on the wrong date.
    GetRunning<FreeThrowsManager>().Owe(TimeSpan::FromMinutes(5));
    GetRunning<FreeThrowsManager>().Pay();
    for (const char* button : {"addMoney", "FREE"}) // takes the free dice, which come every four hours
        EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
    player->Steps(60);
    ASSERT_TRUE(GetRunning<GameBoosterManager>().GetActive<BoardMoneyBooster>());

    // A deadline kept as it was would now be about 8,760 hours away, far above the bounds that
    // follow.
    Kill(-year);
    EXPECT_LE(GetRunning<GameMissionsManager>().GetTimeLeft().TotalHours(), 24);
    auto challenges = GetRunning<GameChallengeTasksManager>().GetChallenges();
    ASSERT_EQ(challenges.Count(), 1);
    EXPECT_LE(HoursUntil(challenges[0].ExpiresAt), 24);
    auto booster = GetRunning<GameBoosterManager>().GetActive<BoardMoneyBooster>();
    // The booster must still be running: dropping it would also get rid of the wrong date, but at
    // the player's cost.
    ASSERT_TRUE(booster);
    EXPECT_LE(HoursUntil(booster->ExpiresAt), 1);
    auto free = GetRunning<GameDiceProgressManager>().UnlimitExpiresAt();
    ASSERT_TRUE(free);
    EXPECT_LE(HoursUntil(*free), 1);
    for (const auto& cups : GetRunning<GameThimblesManager>().GetThimbles())
        EXPECT_LE(HoursUntil(cups.ExpiresAt), 24);

    player->Steps(60); // until they are there
    auto hoursLeft = [this](const auto& service) {
        // Looks at the first offer of the service, which must exist and have an end. Hence the
        // steps before it.
        return HoursUntil(DateTime::FromUnixSeconds(*service.GetInfos().at(0).State->expire));
    };
    EXPECT_LE(hoursLeft(GetRunning<OfferTaskChainService>()), 0.5);
    EXPECT_LE(hoursLeft(GetRunning<OfferProgressChainService>()), 48);
    EXPECT_LE(hoursLeft(GetRunning<BattlePassService>()), 7 * 24);
    EXPECT_LE(hoursLeft(GetRunning<StampsService>()), 42);
    // The gift comes every four hours, so the wait for the next one can't be longer than that.
    auto gift = GetRunning<GameOffers>().GetOffer("free_dice", true);
    EXPECT_LE(HoursUntil(DateTime::FromUnixSeconds(gift->State.startTime.value())), 4);
}

// What was done on the wrong day is done today, and neither lost nor to be done again.
TEST_F(WrongClockTest, TodaysGiftAndTasksStayTaken)
{
    constexpr double day = 24 * 3600;
    EXPECT_FALSE(GetRunning<GameCalendarManager>().TryCompleteDaily().empty());
    Kill(day);
    EXPECT_FALSE(GetRunning<GameCalendarManager>().TryCompleteDaily().empty());
    const auto task = GetRunning<GameMissionsManager>().GetState()->DailyMissions[0];
    // Counts the whole target in one call, so that the task is complete and can be rewarded.
    GetRunning<GameMissionsProcessor>().Count(task.ActionType, int32_t(task.TargetAmount));
    EXPECT_FALSE(GetRunning<GameMissionsManager>().TryCompleteDaily(0).empty());

    Kill(-day);
    auto& calendar = GetRunning<GameCalendarManager>();
    auto& missions = GetRunning<GameMissionsManager>();
    EXPECT_FALSE(calendar.HasUncollectedDay());
    EXPECT_TRUE(missions.TryCompleteDaily(0).empty());
    // An empty answer alone could also come from a fresh task that isn't complete yet. This tells
    // the two apart.
    EXPECT_TRUE(missions.GetState()->DailyMissions[0].Rewarded);
    EXPECT_LE(missions.GetTimeLeft().TotalHours(), 24);

    Kill(day);
    // One gift was taken at the start and one on the wrong day, so the day after today is the
    // third. The tasks must be new again by then.
    EXPECT_EQ(GetRunning<GameCalendarManager>().GetCurrentDayNumber(), 3);
    EXPECT_FALSE(GetRunning<GameMissionsManager>().GetState()->DailyMissions[0].Completed);
}
