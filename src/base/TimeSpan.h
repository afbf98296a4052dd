/*
 * A signed 64-bit count of ticks with its conversions, arithmetic, order and hash. Values from
 * doubles pass through FromUnits, which clamps them, and the operators stop at the limits as well.
 * The constructors calculate unchecked, so their callers must stay within the range.
 */
#pragma once

#include "base/Namespaces.h"

#include <compare>
#include <limits>

namespace Base {

// A length of time in ticks of 100 ns, negative ones included. Sums stop at the smallest and largest value.
class TimeSpan {
public:
    static constexpr int64_t ticksPerMillisecond = 10'000;
    static constexpr int64_t ticksPerSecond = 1000 * ticksPerMillisecond;
    static constexpr int64_t ticksPerMinute = 60 * ticksPerSecond;
    static constexpr int64_t ticksPerHour = 60 * ticksPerMinute;
    static constexpr int64_t ticksPerDay = 24 * ticksPerHour;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(int64_t ticks) : _ticks(ticks) {}
    // The parts need not be within their usual limits: 0, 90, 0 is an hour and a half.
    constexpr TimeSpan(int64_t hours, int64_t minutes, int64_t seconds)
        : _ticks(hours * ticksPerHour + minutes * ticksPerMinute + seconds * ticksPerSecond)
    {}

    static constexpr TimeSpan FromMilliseconds(double count) { return FromUnits(count, ticksPerMillisecond); }
    static constexpr TimeSpan FromSeconds(double count) { return FromUnits(count, ticksPerSecond); }
    static constexpr TimeSpan FromMinutes(double count) { return FromUnits(count, ticksPerMinute); }
    static constexpr TimeSpan FromHours(double count) { return FromUnits(count, ticksPerHour); }
    static constexpr TimeSpan FromDays(double count) { return FromUnits(count, ticksPerDay); }

    static constexpr TimeSpan Min() { return TimeSpan(std::numeric_limits<int64_t>::min()); }
    static constexpr TimeSpan Max() { return TimeSpan(std::numeric_limits<int64_t>::max()); }

    constexpr int64_t Ticks() const { return _ticks; }

    constexpr double TotalMilliseconds() const { return double(_ticks) / ticksPerMillisecond; }
    // A double holds every whole tick up to 2^53, about 28 years; beyond that the result is
    // rounded.
    constexpr double TotalSeconds() const { return double(_ticks) / ticksPerSecond; }
    constexpr double TotalMinutes() const { return double(_ticks) / ticksPerMinute; }
    constexpr double TotalHours() const { return double(_ticks) / ticksPerHour; }

    // The parts as they stand in the text; all carry the sign.
    constexpr int32_t Days() const { return int32_t(_ticks / ticksPerDay); }
    // Division cuts towards zero and the remainder keeps the sign: minus 90 minutes has -1 hours
    // and -30 minutes.
    constexpr int32_t Hours() const { return int32_t(_ticks / ticksPerHour % 24); }
    constexpr int32_t Minutes() const { return int32_t(_ticks / ticksPerMinute % 60); }
    constexpr int32_t Seconds() const { return int32_t(_ticks / ticksPerSecond % 60); }
    constexpr int32_t Milliseconds() const { return int32_t(_ticks / ticksPerMillisecond % 1000); }

    // [-][d.]hh:mm:ss[.fffffff]
    std::string ToString() const;
    static std::optional<TimeSpan> Parse(std::string_view text);

    // The smallest value has no positive counterpart, so the nearest one stands in for it.
    constexpr TimeSpan operator-() const { return *this == Min() ? Max() : TimeSpan(-_ticks); }
    constexpr TimeSpan& operator+=(TimeSpan other)
    {
        // On overflow the builtin has already stored a wrapped sum, which is replaced here. A sum
        // overflows only if both sides have the same sign, so the other's sign tells the
        // direction.
        if (__builtin_add_overflow(_ticks, other._ticks, &_ticks))
            *this = other._ticks < 0 ? Min() : Max();
        return *this;
    }
    constexpr TimeSpan& operator-=(TimeSpan other)
    {
        // Taking away a negative span can only overflow upwards, hence the reversed limits.
        if (__builtin_sub_overflow(_ticks, other._ticks, &_ticks))
            *this = other._ticks < 0 ? Max() : Min();
        return *this;
    }
    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return a += b; }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return a -= b; }

    // Brings == along, which the negation above uses.
    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

private:
    static constexpr TimeSpan FromUnits(double count, int64_t ticksPerUnit)
    {
        double ticks = count * double(ticksPerUnit);
        // Only NaN differs from itself. It would pass both comparisons below and reach the cast,
        // which is undefined for it.
        if (ticks != ticks)
            return {};
        // 2^63 is one more than the largest tick count, which a double cannot hold exactly. -2^63
        // fits, so the lower limit is still allowed.
        if (ticks >= 0x1p63)
            return Max();
        // The cast drops parts of a tick: 0.00019 ms is 1.9 ticks and becomes 1.
        return ticks < -0x1p63 ? Min() : TimeSpan(int64_t(ticks));
    }

    int64_t _ticks = 0;
};

}

template <> struct std::hash<Base::TimeSpan> {
    size_t operator()(Base::TimeSpan span) const { return std::hash<int64_t>()(span.Ticks()); }
};
