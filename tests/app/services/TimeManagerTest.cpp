/*
 * Checks how durations, dates and elapsed times are written, and when scheduled callbacks run. The
 * formatting tests compare exact strings for fixed values, while the timer test moves the clock by
 * stepping the runtime in tenths of a second.
 */
#include "app/services/TimeManager.h"

#include "app/AppTest.h"
#include "app/services/GameTimerManager.h"
#include "sdk/time/INtpTimer.h"

using namespace Game;

using TimeManagerTest = AppTest;

TEST_F(TimeManagerTest, TellsTheTwoLargestUnits)
{
    constexpr double minute = 60, hour = 60 * minute, day = 24 * hour, week = 7 * day;
    // The largest unit is followed by the next one that is not zero, so an hour and five seconds
    // skips the minutes. The timer form pads the second number, but not from days upwards.
    // Fractions are cut, and negative, NaN or huge values give 0s.
    struct {
        double seconds;
        std::string text, timer;
    } const cases[] = {
        {0, "0s", "0s"},
        {59.7, "59s", "59s"},
        {minute + 5, "1m 5s", "1m 05s"},
        {hour + 5, "1h 5s", "1h 05s"},
        {hour + 2 * minute + 5, "1h 2m", "1h 02m"},
        {day + hour + minute + 1, "1d 1h", "1d 1h"},
        {2 * week + hour, "2w 1h", "2w 1h"},
        {week, "1w", "1w"},
        {-1, "0s", "0s"},
        {std::nan(""), "0s", "0s"},
        {1e300, "0s", "0s"},
    };
    for (const auto& [seconds, text, timer] : cases) {
        EXPECT_EQ(Get<TimeManager>().Format(seconds), text);
        EXPECT_EQ(Get<TimeManager>().FormatTimer(seconds), timer);
    }
    EXPECT_EQ(Get<TimeManager>().FormatShort(2 * day - 1), "1d");
    EXPECT_EQ(Get<TimeManager>().FormatWithRestriction(week - 1), "6d 23h");
    EXPECT_EQ(Get<TimeManager>().FormatWithRestriction(week), "Weeks");
}

TEST_F(TimeManagerTest, ALongTimerAlsoShowsWhatIsZero)
{
    // The count limits how many units are shown, starting at the largest that is not zero. 3605
    // with 2 stops at 1h 00m, and with 3 it goes on to 05s.
    struct {
        double seconds;
        int32_t count;
        std::string text;
    } const cases[] = {{0, 3, "0s"}, {65, 3, "1m 05s"}, {3605, 2, "1h 00m"}, {3605, 3, "1h 00m 05s"},
        {86'405, 3, "1d 00h 00m"}, {-1, 3, "0s"}};
    for (const auto& [seconds, count, text] : cases)
        EXPECT_EQ(Get<TimeManager>().FormatDynamicTimer(seconds, count), text);
}

TEST_F(TimeManagerTest, WritesDates)
{
    const TimeManager& times = Get<TimeManager>();
    constexpr int64_t leapDay = 1'709'219'045; // 15:04:05
    EXPECT_EQ(times.DateFormatFromUnix2(leapDay), "29 February 2024");
    EXPECT_EQ(TimeManager::DateFormatFromUnix(leapDay, "d.M.yy"), "29.2.24");
    // The second argument is subtracted in seconds, which leads from midnight on 1 March back to
    // the leap day.
    EXPECT_EQ(TimeManager::DateTimeFormatFrom(DateTime(2024, 3, 1), 60), "29/02/2024 23:59");
    EXPECT_EQ(TimeManager::DateFormatFromNow(0), DateTime::Now().ToString("dd/MM/yyyy"));
    EXPECT_THAT(times.DateFormatFromNow2(0), testing::EndsWith(DateTime::Now().ToString(" yyyy")));
    EXPECT_EQ(TimeManager::TimeSpanFrom(TimeSpan(13, 5, 0)), "13:05:00");
    EXPECT_EQ(TimeManager::TimeSpanFrom(TimeSpan(0, 0, 59)), "00:59");
}

TEST_F(TimeManagerTest, TellsHowLongAgoItWas)
{
    // The reference is the network timer's time, not the device clock. Only the largest unit is
    // written and days are not gathered into weeks, while a moment in the future gives 0s.
    DateTime now = Get<INtpTimer>().GetTime().dateTime;
    struct {
        double seconds;
        std::string text;
    } const cases[] = {{59, "59s"}, {90 * 60, "1h"}, {20 * 86'400, "20d"}, {0, "0s"}, {-2, "0s"}};
    for (const auto& [seconds, text] : cases)
        EXPECT_EQ(Get<TimeManager>().GetTimeAgo(now - TimeSpan::FromSeconds(seconds)), text);
}

TEST_F(TimeManagerTest, CallsWhenTheTimeHasCome)
{
    std::string calls;
    auto& timers = Get<GameTimerManager>();
    timers.ScheduleTimer(&timers, 0, [&] { calls += "soon "; });
    timers.ScheduleTimer(&timers, 3, [&] { calls += "late "; });
    {
        // The owner is destroyed at the end of this block, before its timer falls due, so the
        // callback must not run.
        Tracked gone;
        timers.ScheduleTimer(&gone, 0, [&] { calls += "never "; });
    }
    EXPECT_EQ(calls, "");
    // A delay of zero still waits for a later step. Eleven steps make 1.1 seconds, enough for the
    // first timer but not for the one of 3 seconds.
    for (int i = 0; i < 11; ++i)
        runtime.Step(0.1f);
    EXPECT_EQ(calls, "soon ");
    for (int i = 0; i < 30; ++i)
        runtime.Step(0.1f);
    EXPECT_EQ(calls, "soon late ");
}
