/*
 * Finds the start of a day or week by stepping back from a given time, first to the day's start
 * and from there to the week's.
 */
#include "shared/CalendarClock.h"

#include <cstdlib>

namespace Shared {

CalendarClock::CalendarClock(DayOfWeek firstDayOfWeek, TimeSpan newDayOffset, std::optional<TimeSpan> testDay)
    : _firstDayOfWeek(firstDayOfWeek),
      _newDayOffset(newDayOffset)
{
    // A test day of zero or less is dropped, since the modulo and divisions below would fail on
    // zero.
    if (testDay && testDay->Ticks() > 0)
        _testDay = testDay;
}

DateTime CalendarClock::GetDailyPivot(DateTime time) const
{
    if (_testDay) {
        DateTime epoch = DateTime::FromUnixSeconds(0);
        return time - TimeSpan((time - epoch).Ticks() % _testDay->Ticks());
    }
    DateTime start = time.Date() + _newDayOffset;
    // With an offset of 5 hours, 03:00 on Tuesday still belongs to the day that began on Monday at
    // 05:00.
    return start > time ? start - GetDayDuration() : start;
}

int32_t CalendarClock::GetDayOfWeek(DateTime time) const
{
    return static_cast<int32_t>((time.Ticks() / GetDayDuration().Ticks() + 1) % 7);
}

DateTime CalendarClock::GetWeeklyPivot(DateTime time) const
{
    DateTime day = GetDailyPivot(time);
    int32_t daysAhead = static_cast<int32_t>(_firstDayOfWeek) - GetDayOfWeek(day);
    // Keeps the step between -6 and 0: first day 1 and weekday 0 give 1, which becomes -6.
    if (daysAhead > 0)
        daysAhead -= 7;
    return day + TimeSpan(GetDayDuration().Ticks() * daysAhead);
}

int32_t CalendarClock::GetDiffInDays(DateTime a, DateTime b) const
{
    return static_cast<int32_t>(std::abs((a - b).Ticks() / GetDayDuration().Ticks()));
}

}
