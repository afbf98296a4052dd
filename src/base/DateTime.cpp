/*
 * Converts dates between ticks, calendar fields, clocks and text. Calendar work goes through the
 * day types of std::chrono, shifted from year 1 to 1970, while the local offset comes from the
 * system's time zone. The readers take text piece by piece through a FixedReader and pass the
 * fields to Compose, which refuses days that do not exist. Pattern output is split into runs of
 * equal letters, each written by FormatPart.
 */
#include "base/DateTime.h"

#include "base/FixedReader.h"
#include "base/Time.h"

#include <chrono>
#include <ctime>

namespace Base {

using std::chrono::sys_days;
using std::chrono::year_month_day;

namespace {

// Both tables are indexed by number, months from January and days from Sunday as in DayOfWeek. The
// first three letters of a name also serve as its short form.
constexpr std::array<std::string_view, 12> monthNames{"January", "February", "March", "April", "May", "June",
    "July", "August", "September", "October", "November", "December"};
constexpr std::array<std::string_view, 7> dayNames{
    "Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

// Days from 1 January of year 1 to 1 January 1970; the same distance as unixEpoch, which counts it
// in ticks.
constexpr int32_t daysBeforeUnixEpoch = 719'162;

year_month_day CalendarDay(DateTime date)
{
    int32_t days = int32_t(date.Ticks() / TimeSpan::ticksPerDay) - daysBeforeUnixEpoch;
    return sys_days(std::chrono::days(days));
}

// Answers nothing for a day that the month lacks, such as 30 February. The time of day is not
// checked here; callers do that with IsTimeOfDay.
std::optional<DateTime> Compose(int32_t year, int32_t month, int32_t day, TimeSpan timeOfDay, DateKind kind)
{
    // Beyond these years the calendar's own types would wrap around.
    if (year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > 31)
        return std::nullopt;
    year_month_day date{
        std::chrono::year(year), std::chrono::month(uint32_t(month)), std::chrono::day(uint32_t(day))};
    if (!date.ok())
        return std::nullopt;
    int64_t days = sys_days(date).time_since_epoch().count() + daysBeforeUnixEpoch;
    return DateTime(days * TimeSpan::ticksPerDay + timeOfDay.Ticks(), kind);
}

bool IsTimeOfDay(int32_t hour, int32_t minute, int32_t second)
{
    // A leap second, written as 60, is refused.
    return hour >= 0 && hour <= 23 && minute >= 0 && minute <= 59 && second >= 0 && second <= 59;
}

// Answers how far the local clock is ahead of UTC at a moment of UTC, in whole minutes as dates are written.
TimeSpan LocalOffsetAt(DateTime utc)
{
    std::time_t seconds = utc.ToUnixSeconds();
    std::tm local{};
    localtime_r(&seconds, &local);
    // The system gives seconds east of UTC: 5400 becomes 90 minutes, and odd seconds are cut off.
    return TimeSpan(0, local.tm_gmtoff / 60, 0);
}

// The same at a reading of the local clock. One that comes twice, as the clock goes back, means the first
// time. One that is left out, as the clock goes forward, means a moment after the change.
TimeSpan LocalOffsetOf(DateTime local)
{
    constexpr TimeSpan day(24, 0, 0);
    TimeSpan before = LocalOffsetAt(local - day), after = LocalOffsetAt(local + day);
    // The offsets a day earlier and a day later are the candidates; the later one is taken only if
    // the earlier fails its own test and the later passes. Say clocks go from +1 to +2 at 02:00.
    // For 02:30, +1 leads to 01:30 UTC, where +2 holds, and +2 leads to 00:30 UTC, where +1 holds.
    // Neither fits, so +1 stays, and the moment is the one later shown as 03:30.
    bool isChanged = LocalOffsetAt(local - before) != before && LocalOffsetAt(local - after) == after;
    return isChanged ? after : before;
}

// The date of a clock with an offset. Where that is the local clock's own, the reading stays as it is.
DateTime FromOffset(DateTime reading, TimeSpan offset)
{
    DateTime local = reading.WithKind(DateKind::Local);
    if (LocalOffsetOf(local) == offset)
        return local;
    // On a clock at +02:00, 12:00+05:00 goes through 07:00 UTC and becomes 09:00 local.
    return (reading - offset).WithKind(DateKind::Utc).ToLocal();
}

// "12:30:00"
TimeSpan ReadTimeOfDay(FixedReader& reader)
{
    int32_t hour = reader.Digits(2);
    reader.Expect(":");
    int32_t minute = reader.Digits(2);
    reader.Expect(":");
    int32_t second = reader.Digits(2);
    if (!IsTimeOfDay(hour, minute, second))
        reader.Fail();
    return TimeSpan(hour, minute, second);
}

// "+02:00"
TimeSpan ReadOffset(FixedReader& reader)
{
    bool isBehind = reader.Take('-');
    if (!isBehind)
        reader.Expect("+");
    int32_t hours = reader.Digits(2);
    reader.Expect(":");
    int32_t minutes = reader.Digits(2);
    if (!IsTimeOfDay(hours, minutes, 0))
        reader.Fail();
    // The sign covers both parts: -03:30 is three and a half hours behind.
    return isBehind ? -TimeSpan(hours, minutes, 0) : TimeSpan(hours, minutes, 0);
}

std::string FormatOffset(TimeSpan offset)
{
    // Taken from the whole span, because an offset such as -00:30 has no hours to carry the sign.
    char sign = offset < TimeSpan() ? '-' : '+';
    return fmt::format("{}{:02}:{:02}", sign, std::abs(offset.Hours()), std::abs(offset.Minutes()));
}

std::string FormatFraction(DateTime date, size_t digits)
{
    // A tick is 100 ns, so a second has seven digits. Padding keeps leading zeros, and the cut
    // does not round: 19'999 ticks in three digits are "001".
    return fmt::format("{:07}", date.Ticks() % TimeSpan::ticksPerSecond).substr(0, digits);
}

std::string WithoutTrailingZeros(std::string digits)
{
    // For zeros alone the search gives npos, which plus one is 0, so the whole text goes.
    digits.erase(digits.find_last_not_of('0') + 1);
    return digits;
}

std::string FormatName(std::string_view name, size_t letters)
{
    return std::string(letters == 3 ? name.substr(0, 3) : name);
}

// Writes one run of equal letters of a pattern. Unknown letters stand for themselves.
std::string FormatPart(DateTime date, char letter, size_t count)
{
    // One letter writes the bare number, two or more pad it to two digits: 7 is "7" for H and "07"
    // for HH.
    auto number = [&](int32_t value) { return fmt::format("{:0{}}", value, std::min<size_t>(count, 2)); };

    switch (letter) {
    case 'y':
        // For 2024, yy gives "24" and yyyy gives "2024"; year 5 gives "0005" for yyyy.
        return count < 3 ? number(date.Year() % 100)
                         : fmt::format("{:0{}}", date.Year(), std::min<size_t>(count, 9));
    case 'M':
        return count < 3 ? number(date.Month()) : FormatName(monthNames[size_t(date.Month() - 1)], count);
    case 'd':
        return count < 3 ? number(date.Day()) : FormatName(dayNames[size_t(date.DayOfWeek())], count);
    case 'H':
        return number(date.Hour());
    case 'h':
        // Hour 0 becomes 12, 12 stays 12 and 13 becomes 1.
        return number((date.Hour() + 11) % 12 + 1);
    case 'm':
        return number(date.Minute());
    case 's':
        return number(date.Second());
    case 'f':
        return FormatFraction(date, count);
    case 'F':
        return WithoutTrailingZeros(FormatFraction(date, count));
    case 't':
        // The count says how many characters to take, so t gives "A" or "P"; the cap keeps it
        // within the literal.
        return std::string(date.Hour() < 12 ? "AM" : "PM", std::min<size_t>(count, 2));
    default:
        return std::string(count, letter);
    }
}

}

DateTime::DateTime(
    int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute, int32_t second, DateKind kind)
{
    auto date = Compose(year, month, day, TimeSpan(hour, minute, second), kind);
    // Compose has judged only the day, so the time is checked here before the date is accepted.
    if (!date || !IsTimeOfDay(hour, minute, second))
        throw std::out_of_range(
            fmt::format("no such date: {}-{}-{} {}:{}:{}", year, month, day, hour, minute, second));
    *this = *date;
}

DateTime DateTime::UtcNow()
{
    return DateTime(Time::WallClockTicks(), DateKind::Utc);
}

DateTime DateTime::Now()
{
    return UtcNow().ToLocal();
}

int32_t DateTime::Year() const
{
    return int32_t(CalendarDay(*this).year());
}

int32_t DateTime::Month() const
{
    return int32_t(uint32_t(CalendarDay(*this).month()));
}

int32_t DateTime::Day() const
{
    return int32_t(uint32_t(CalendarDay(*this).day()));
}

DateTime DateTime::ToUtc() const
{
    // This date is a reading of the local clock, hence LocalOffsetOf; ToLocal starts from a moment
    // of UTC and asks LocalOffsetAt.
    return Kind() == DateKind::Utc ? *this : (*this - LocalOffsetOf(*this)).WithKind(DateKind::Utc);
}

DateTime DateTime::ToLocal() const
{
    return Kind() == DateKind::Local ? *this : (*this + LocalOffsetAt(*this)).WithKind(DateKind::Local);
}

DateTime DateTime::FromUnixSeconds(int64_t seconds)
{
    // Clamping first keeps the multiplication from overflowing. The constructor then stops the sum
    // at the ends of the calendar.
    constexpr int64_t farAway = maxTicks / TimeSpan::ticksPerSecond;
    return DateTime(
        unixEpoch + std::clamp(seconds, -farAway, farAway) * TimeSpan::ticksPerSecond, DateKind::Utc);
}

std::optional<DateTime> DateTime::FromBinary(int64_t binary)
{
    int64_t ticks = binary & int64_t(ticksMask);
    // Local dates have the top bit set and are negative as stored numbers, so the shift must be
    // unsigned. The value 3 names no kind and is refused below.
    uint64_t kind = uint64_t(binary) >> kindShift;
    if (ticks > maxTicks || kind > uint64_t(DateKind::Local))
        return std::nullopt;
    return DateTime(ticks, DateKind(kind));
}

std::string DateTime::ToString() const
{
    auto day = CalendarDay(*this);
    std::string text = fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", int32_t(day.year()),
        uint32_t(day.month()), uint32_t(day.day()), Hour(), Minute(), Second());
    // A whole second gets no point at all; a quarter of one is 2'500'000 ticks and gets ".25".
    if (Ticks() % TimeSpan::ticksPerSecond)
        text += "." + WithoutTrailingZeros(FormatFraction(*this, 7));
    if (Kind() == DateKind::Utc)
        text += "Z";
    if (Kind() == DateKind::Local)
        text += FormatOffset(LocalOffsetOf(*this));
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text)
{
    FixedReader reader(text);
    int32_t year = reader.Digits(4);
    reader.Expect("-");
    int32_t month = reader.Digits(2);
    reader.Expect("-");
    int32_t day = reader.Digits(2);
    if (reader.HasReadAll())
        return Compose(year, month, day, {}, DateKind::Unspecified);

    reader.Expect("T");
    TimeSpan time = ReadTimeOfDay(reader);
    if (reader.Take('.'))
        time += TimeSpan(reader.Fraction());
    auto date = Compose(year, month, day, time, DateKind::Unspecified);
    // Must come before the zone is read, since both branches below use the date.
    if (!date)
        return std::nullopt;

    // Text that ends here stays Unspecified. Anything other than Z has to be an offset, and the
    // result is then of kind Local.
    if (reader.Take('Z'))
        date = date->WithKind(DateKind::Utc);
    else if (!reader.HasReadAll())
        date = FromOffset(*date, ReadOffset(reader));
    // Text left over after the zone voids the date.
    return reader.HasReadAll() ? date : std::nullopt;
}

std::string DateTime::ToString(std::string_view pattern) const
{
    std::string text;
    while (!pattern.empty()) {
        char letter = pattern[0];
        if (letter == '\'') {
            // Without a closing quote, the rest of the pattern is taken as quoted text.
            size_t end = std::min(pattern.find('\'', 1), pattern.size());
            text += pattern.substr(1, end - 1);
            pattern.remove_prefix(std::min(end + 1, pattern.size()));
            continue;
        }
        // "HH:mm" is handled as the three runs HH, : and mm.
        size_t count = std::min(pattern.find_first_not_of(letter), pattern.size());
        std::string part = FormatPart(*this, letter, count);
        // On a whole second, "ss.FFF" gives "30" instead of "30.".
        if (letter == 'F' && part.empty() && text.ends_with('.'))
            text.pop_back(); // a point without digits behind it
        text += part;
        pattern.remove_prefix(count);
    }
    return text;
}

std::optional<DateTime> DateTime::ParseHttpDate(std::string_view text)
{
    FixedReader reader(text);
    reader.Word(3); // the name of the day says nothing new
    reader.Expect(", ");
    int32_t day = reader.Digits(2);
    reader.Expect(" ");
    std::string_view monthName = reader.Word(3);
    reader.Expect(" ");
    int32_t year = reader.Digits(4);
    reader.Expect(" ");
    TimeSpan time = ReadTimeOfDay(reader);
    reader.Expect(" GMT");

    // Compares the case too: "Feb" is found at index 1 and becomes month 2, while "feb" is
    // refused.
    auto month =
        std::ranges::find(monthNames, monthName, [](std::string_view name) { return name.substr(0, 3); });
    if (!reader.HasReadAll() || month == monthNames.end())
        return std::nullopt;
    return Compose(year, int32_t(month - monthNames.begin()) + 1, day, time, DateKind::Utc);
}

}
