/*
 * Checks the daily calendar and the target that its points feed. Claiming a day pays its items and
 * adds its SupplyPoints to TargetScore, which in turn unlocks check points. CheckAndUpdateProgress
 * moves both along with the time, given in seconds, and returns true only where it changed
 * something, so the tests call it before they claim.
 */
#include "shared/profile/Calendar.h"

#include <gmock/gmock.h>

using namespace Shared;
using namespace Shared::Profile;
using testing::ElementsAre;

namespace {

constexpr int64_t day = 24 * 60 * 60;

struct Calendar : testing::Test {
    Calendar()
    {
        List<CalendarDayDto> days = {{.Key = "one", .SupplyPoints = 10, .RewardItems = {{MoneyItem(), 100}}},
            {.Key = "two", .SupplyPoints = 20, .RewardItems = {{IncomeItem(), 1}}}};
        CalendarTargetDto target{.Key = "target",
            .CheckPoints = {{.Key = "check", .AggregatedPoints = 10, .RewardItems = {{DiceItem(), 5}}}}};
        calendar.Init({.GlobalDays = days, .SegmentDays = days, .SegmentTarget = target});
    }

    std::vector<bool> Claimed() const
    {
        std::vector<bool> claimed;
        for (const CalendarStateItem& item : calendar.GetState().ProgressItems)
            claimed.push_back(item.RewardTaken);
        return claimed;
    }

    CalendarManager calendar;
};

}

TEST_F(Calendar, RunsOverTheDays)
{
    EXPECT_TRUE(calendar.CheckAndUpdateProgress(0));
    EXPECT_THAT(*calendar.TryCompleteDaily(5), ElementsAre(ItemDefinition(MoneyItem(), 100)));
    // The day that starts at 0 is already claimed, so one more second brings nothing.
    EXPECT_FALSE(calendar.TryCompleteDaily(6));
    // The second day was laid out together with the first, so its start changes no state.
    EXPECT_FALSE(calendar.CheckAndUpdateProgress(day));
    EXPECT_TRUE(calendar.TryCompleteDaily(day));
    EXPECT_THAT(Claimed(), ElementsAre(true, true));

    EXPECT_TRUE(calendar.CheckAndUpdateProgress(2 * day)); // begins anew, because all days are claimed
    EXPECT_THAT(Claimed(), ElementsAre(false, false));
    // The run begun at 2 * day was not claimed on its first day, so it restarts with its first
    // period at 3 * day.
    EXPECT_TRUE(calendar.CheckAndUpdateProgress(3 * day)); // a day was missed
    EXPECT_EQ(calendar.GetState().ProgressItems[0].PeriodStartsAt, DateTime::FromUnixSeconds(3 * day));
    // Restarting the days keeps the score: 10 + 20 = 30.
    EXPECT_EQ(calendar.GetState().TargetScore, 30);
}

TEST_F(Calendar, StartsTheTargetOverWhenAllIsTaken)
{
    calendar.CheckAndUpdateProgress(0);
    EXPECT_FALSE(calendar.TryCompleteCheckPoint("check"));
    calendar.TryCompleteDaily(0);
    EXPECT_TRUE(calendar.TryCompleteCheckPoint("check"));
    EXPECT_FALSE(calendar.TryCompleteCheckPoint("check"));
    // Taking a check point does not spend the points. The score falls to 0 only at the next
    // update, once no check point is left to take.
    EXPECT_EQ(calendar.GetState().TargetScore, 10);

    EXPECT_TRUE(calendar.CheckAndUpdateProgress(1));
    EXPECT_EQ(calendar.GetState().TargetScore, 0);
    EXPECT_EQ(calendar.GetState().TargetKey, "target");
    EXPECT_FALSE(calendar.CheckAndUpdateProgress(2));
}

TEST_F(Calendar, AddsWhatTheRulesGive)
{
    calendar.SetCalendarRules(
        {{.RewardItems = {{MoneyItem(), 7}, {DiceItem(), 1}}}, {.RewardItems = {{MoneyItem(), 1}}}});
    // All rules add up, 100 + 7 + 1 = 108. The die of the first rule is left out for days and
    // appears only at the check point, 5 + 1 = 6.
    EXPECT_THAT(*calendar.TryGetDailyReward("one"), ElementsAre(ItemDefinition(MoneyItem(), 108)));
    // The money is added even though this day has none of its own.
    EXPECT_THAT(*calendar.TryGetDailyReward("two"),
        ElementsAre(ItemDefinition(IncomeItem(), 1), ItemDefinition(MoneyItem(), 8)));
    EXPECT_THAT(*calendar.TryGetCheckPointReward("check"), ElementsAre(ItemDefinition(DiceItem(), 6)));
    EXPECT_FALSE(calendar.TryGetDailyReward("three"));
}

TEST_F(Calendar, WaitsForDays)
{
    calendar.Init({});
    EXPECT_FALSE(calendar.CheckAndUpdateProgress(0));
    // Without days even the target stays unset, and the state equals a new one.
    EXPECT_TRUE(calendar.GetState() == CalendarState());
}
