/*
 * Checks where days and weeks begin and how days between two moments are counted, with usual days
 * and with very short ones.
 */
#include "shared/CalendarClock.h"

#include <gtest/gtest.h>

using namespace Shared;

static DateTime At(int32_t year, int32_t month, int32_t day, int32_t hour = 0, int32_t minute = 0)
{
    return DateTime(year, month, day, hour, minute, 0, DateKind::Utc);
}

TEST(CalendarClock, StartsDaysAndWeeks)
{
    CalendarClock threeHours(DayOfWeek::Monday, TimeSpan(3, 0, 0));
    // A day that begins at 3:00 still belongs to the previous date at 2:59.
    EXPECT_EQ(threeHours.GetDailyPivot(At(2024, 5, 10, 2, 59)), At(2024, 5, 9, 3));
    EXPECT_EQ(threeHours.GetDailyPivot(At(2024, 5, 10, 3)), At(2024, 5, 10, 3));

    CalendarClock midnight(DayOfWeek::Monday, {});
    // May 12, 2024 is a Sunday, so its week began on Monday the 6th.
    EXPECT_EQ(midnight.GetWeeklyPivot(At(2024, 5, 12, 10)), At(2024, 5, 6));
    EXPECT_EQ(midnight.GetWeeklyPivot(At(2024, 5, 13)), At(2024, 5, 13));
    // Almost two days apart, but only one midnight lies between them.
    EXPECT_EQ(midnight.GetDiffInDays(At(2024, 5, 1), At(2024, 5, 2, 23)), 1);
}

TEST(CalendarClock, CanHaveShortDays)
{
    CalendarClock tenMinutes(DayOfWeek::Sunday, TimeSpan(3, 0, 0), TimeSpan(0, 10, 0));
    EXPECT_EQ(tenMinutes.GetDailyPivot(At(1970, 1, 1, 0, 25)), At(1970, 1, 1, 0, 20));
    // The days begin at 0:20 and 0:00, which makes two of ten minutes. Here the later moment comes
    // first, and the result is still positive.
    EXPECT_EQ(tenMinutes.GetDiffInDays(At(1970, 1, 1, 0, 25), At(1970, 1, 1, 0, 1)), 2);

    // A length of zero falls back to 24 hours.
    CalendarClock none(DayOfWeek::Sunday, {}, TimeSpan());
    EXPECT_EQ(none.GetDayDuration(), TimeSpan(24, 0, 0));
}
