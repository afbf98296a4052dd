#pragma once

#include "base/DateTime.h"

namespace ZandorraSDK {

// When something happens again and again: "minutes hours days months weekdays".
//
//     */15 * * * *     every quarter of an hour
//     0 12 1 * MON     at noon on Mondays and on the first of each month
//     0 8-20/4 * * *   at 8, 12, 16 and 20 o'clock
//
// The servers read these texts the same way, odd ones included: behind a range nothing counts, so "1-5,10" is
// "1-5", and a field without a digit is "*", unless it is the name of one weekday.
class CronSchedule {
public:
    explicit CronSchedule(std::string_view text); // throws std::invalid_argument

    // The first time from this one on, and the last one up to it. None beyond `end`.
    std::optional<DateTime> GetNextTime(DateTime from, DateTime end) const;
    std::optional<DateTime> GetPrevTime(DateTime from, DateTime end) const;

private:
    std::optional<DateTime> Find(DateTime from, DateTime end, int32_t step) const;
    bool CheckDate(DateTime date) const;

    // A bit for each minute, hour and so on.
    uint64_t _minutes;
    uint32_t _hours;
    uint32_t _daysOfMonth; // from 1 on, as the next
    uint16_t _months;
    uint8_t _daysOfWeek;
};

}
