/*
 * Writes a TimeSpan as text and reads it back. ToString takes the sign off first and splits the
 * rest into parts, leaving out days and fraction when they are zero. Parse reads all fields before
 * it looks at HasReadAll and the ranges once, then puts the ticks together.
 */
#include "base/TimeSpan.h"

#include "base/FixedReader.h"

namespace Base {

std::string TimeSpan::ToString() const
{
    // Unsigned, because the smallest value has no positive counterpart.
    uint64_t ticks = _ticks < 0 ? -uint64_t(_ticks) : uint64_t(_ticks);
    std::string text = _ticks < 0 ? "-" : "";

    if (uint64_t days = ticks / ticksPerDay)
        text += fmt::format("{}.", days);
    text += fmt::format("{:02}:{:02}:{:02}", ticks / ticksPerHour % 24, ticks / ticksPerMinute % 60,
        ticks / ticksPerSecond % 60);
    if (uint64_t fraction = ticks % ticksPerSecond)
        text += fmt::format(".{:07}", fraction);
    return text;
}

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text)
{
    FixedReader reader(text);
    bool isNegative = reader.Take('-');
    int32_t days = 0;
    int32_t hours = reader.Number();
    if (reader.Take('.')) {
        // Only the dot shows that the first number meant days: "1.02:03:04" is one day and two
        // hours.
        days = hours;
        hours = reader.Number();
    }
    reader.Expect(":");
    int32_t minutes = reader.Digits(2);
    reader.Expect(":");
    int32_t seconds = reader.Digits(2);
    int32_t fraction = reader.Take('.') ? reader.Fraction() : 0;
    if (!reader.HasReadAll() || hours > 23 || minutes > 59 || seconds > 59)
        return std::nullopt;

    // Counted downwards, because only the negative side holds the smallest value.
    int64_t ticks = 0;
    int64_t rest = TimeSpan(hours, minutes, seconds).Ticks() + fraction;
    // "1.00:00:01" gives -864'010'000'000 here and is negated at the end.
    if (__builtin_mul_overflow(-int64_t(days), ticksPerDay, &ticks) ||
        __builtin_sub_overflow(ticks, rest, &ticks))
        return std::nullopt;
    if (isNegative)
        return TimeSpan(ticks);
    // Without a minus sign this amount is one tick more than Max().
    if (TimeSpan(ticks) == Min())
        return std::nullopt;
    return TimeSpan(-ticks);
}

}
