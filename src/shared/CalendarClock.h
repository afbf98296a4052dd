#pragma once

#include "base/DateTime.h"

namespace Shared {

// Cuts time into the game's days and weeks. All times are UTC.
class CalendarClock {
public:
    CalendarClock() = default;

    // A new day starts at `newDayOffset` after midnight. With a test day, days last that long instead and are
    // counted from 1970.
    CalendarClock(DayOfWeek firstDayOfWeek, TimeSpan newDayOffset, std::optional<TimeSpan> testDay = {});

    TimeSpan GetDayDuration() const { return _testDay.value_or(TimeSpan(24, 0, 0)); }
    TimeSpan GetWeekDuration() const { return TimeSpan(GetDayDuration().Ticks() * 7); }

    // When the day or week began that holds this time.
    DateTime GetDailyPivot(DateTime time) const;
    DateTime GetWeeklyPivot(DateTime time) const;

    // Whole days between the two, whichever comes first.
    int32_t GetDiffInDays(DateTime a, DateTime b) const;

private:
    int32_t GetDayOfWeek(DateTime time) const;

    DayOfWeek _firstDayOfWeek = DayOfWeek::Sunday;
    TimeSpan _newDayOffset;
    std::optional<TimeSpan> _testDay;
};

}
