#pragma once

#include "base/TimeSpan.h"

namespace Base {

enum class DateKind : uint8_t { Unspecified, Utc, Local };

enum class DayOfWeek : int32_t { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

// A moment of the calendar, in ticks of 100 ns since the start of year 1, up to the end of year 9999.
// Whatever would lie outside stops at the nearest end. Dates compare by their ticks alone; the kind only says
// how they are written and converted.
class DateTime {
public:
    static constexpr int64_t maxTicks = 3'155'378'975'999'999'999;

    constexpr DateTime() = default;
    constexpr explicit DateTime(int64_t ticks, DateKind kind = DateKind::Unspecified)
        : _bits(uint64_t(ticks < 0          ? 0
                         : ticks > maxTicks ? maxTicks
                                            : ticks) |
                uint64_t(kind) << kindShift)
    {}

    // Throws std::out_of_range for a date that the calendar lacks.
    DateTime(int32_t year, int32_t month, int32_t day, DateKind kind = DateKind::Unspecified)
        : DateTime(year, month, day, 0, 0, 0, kind)
    {}
    DateTime(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute, int32_t second,
        DateKind kind = DateKind::Unspecified);

    static constexpr DateTime Min() { return {}; }
    static constexpr DateTime Max() { return DateTime(maxTicks); }

    static DateTime UtcNow();
    static DateTime Now(); // of kind Local

    constexpr int64_t Ticks() const { return int64_t(_bits & ticksMask); }
    constexpr DateKind Kind() const { return DateKind(_bits >> kindShift); }

    int32_t Year() const;
    int32_t Month() const; // 1 to 12
    int32_t Day() const;   // 1 to 31
    constexpr int32_t Hour() const { return TimeOfDay().Hours(); }
    constexpr int32_t Minute() const { return TimeOfDay().Minutes(); }
    constexpr int32_t Second() const { return TimeOfDay().Seconds(); }
    constexpr int32_t Millisecond() const { return TimeOfDay().Milliseconds(); }
    constexpr Base::DayOfWeek DayOfWeek() const
    {
        return Base::DayOfWeek((Ticks() / TimeSpan::ticksPerDay + 1) % 7);
    }

    constexpr TimeSpan TimeOfDay() const { return TimeSpan(Ticks() % TimeSpan::ticksPerDay); }
    constexpr DateTime Date() const { return *this - TimeOfDay(); } // its midnight

    // The same ticks, read as another kind.
    constexpr DateTime WithKind(DateKind kind) const { return DateTime(Ticks(), kind); }

    // The same moment on the other clock. An unspecified date counts as coming from the other one.
    DateTime ToUtc() const;
    DateTime ToLocal() const;

    // Whole seconds since 1970 on the date's own clock.
    constexpr int64_t ToUnixSeconds() const { return (Ticks() - unixEpoch) / TimeSpan::ticksPerSecond; }
    constexpr int64_t ToUnixMilliseconds() const
    {
        return (Ticks() - unixEpoch) / TimeSpan::ticksPerMillisecond;
    }
    static DateTime FromUnixSeconds(int64_t seconds); // of kind Utc

    // One number for storing: the ticks in the low 62 bits, the kind in the top two.
    constexpr int64_t ToBinary() const { return int64_t(_bits); }
    static std::optional<DateTime> FromBinary(int64_t binary);

    // ISO 8601, up to seven digits of the fraction: "2024-02-29T12:30:00.25Z". UTC ends in Z, local dates in
    // their offset, others in nothing. Reading also takes a bare date.
    std::string ToString() const;
    static std::optional<DateTime> Parse(std::string_view text);

    // Writes the date by a pattern: yyyy yy, M MM MMM MMMM, d dd ddd dddd, H HH, h hh, m mm, s ss, f to
    // fffffff, F (no trailing zeros), t tt, 'quoted'. Names are English.
    std::string ToString(std::string_view pattern) const;

    // "Thu, 29 Feb 2024 12:30:00 GMT"; the answer is of kind Utc.
    static std::optional<DateTime> ParseHttpDate(std::string_view text);

    constexpr DateTime& operator+=(TimeSpan span)
    {
        return *this = DateTime((TimeSpan(Ticks()) + span).Ticks(), Kind());
    }
    constexpr DateTime& operator-=(TimeSpan span)
    {
        return *this = DateTime((TimeSpan(Ticks()) - span).Ticks(), Kind());
    }
    friend constexpr DateTime operator+(DateTime date, TimeSpan span) { return date += span; }
    friend constexpr DateTime operator-(DateTime date, TimeSpan span) { return date -= span; }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a.Ticks() - b.Ticks()); }

    friend constexpr bool operator==(DateTime a, DateTime b) { return a.Ticks() == b.Ticks(); }
    friend constexpr auto operator<=>(DateTime a, DateTime b) { return a.Ticks() <=> b.Ticks(); }

private:
    static constexpr int kindShift = 62;
    static constexpr uint64_t ticksMask = (uint64_t(1) << kindShift) - 1;
    static constexpr int64_t unixEpoch = 62'135'596'800 * TimeSpan::ticksPerSecond;

    uint64_t _bits = 0;
};

}

template <> struct std::hash<Base::DateTime> {
    size_t operator()(Base::DateTime date) const { return std::hash<int64_t>()(date.Ticks()); }
};
