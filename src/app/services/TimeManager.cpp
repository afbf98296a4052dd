/*
 * Splits a number of seconds into counts of weeks down to seconds and joins them with localized
 * unit names. The formatters share this split but keep different counts: Write skips zeros and
 * stops after two units, while FormatDynamicTimer takes neighbouring units with their zeros.
 * GetTimeAgo picks a single unit from the same table. Dates go through the patterns of DateTime,
 * with month names looked up by number where words are wanted.
 */
#include "app/services/TimeManager.h"

#include "app/settings/LocalizationManager.h"
#include "base/Time.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

struct Unit {
    int64_t seconds;
    const char* name;
};
// Must run from the largest unit to the smallest, because CountUnits hands the remainder down, and
// must end with 1, where the searches for a first unit stop.
static constexpr Unit units[] = {
    {604'800, "W"},
    {86'400, "TIME_FORMAT_SHORT_DAYS"},
    {3'600, "TIME_FORMAT_SHORT_HOURS"},
    {60, "TIME_FORMAT_SHORT_MINUTES"},
    {1, "TIME_FORMAT_SHORT_SECONDS"},
};

// How many of each unit the time holds.
static std::array<int64_t, std::size(units)> CountUnits(double seconds)
{
    // Negative, huge and NaN values count as 0; converting a double that doesn't fit into int64_t
    // would be undefined.
    int64_t left = seconds > 0 && seconds < 1e15 ? int64_t(seconds) : 0;
    std::array<int64_t, std::size(units)> counts;
    for (size_t i = 0; i < counts.size(); ++i) {
        counts[i] = left / units[i].seconds;
        left %= units[i].seconds;
    }
    return counts;
}

std::string TimeManager::Write(double seconds, bool isTimer) const
{
    auto counts = CountUnits(seconds);
    std::string text;
    for (size_t i = 0; i < counts.size(); ++i) {
        const Unit& unit = units[i];
        bool isFirst = text.empty();
        // Zeros are skipped, also between two units: 3,605 s gives one hour and 5 seconds. Only
        // when nothing has been written by the last unit is its 0 kept, so the text is never
        // empty.
        if (counts[i] == 0 && !(isFirst && unit.seconds == 1))
            continue;

        // Only minutes and seconds in second place are padded for a timer; hours after days keep
        // their natural width.
        int width = isTimer && !isFirst && unit.seconds <= 60 ? 2 : 1;
        text += fmt::format("{}{:0{}}{}", isFirst ? "" : " ", counts[i], width, _texts->Get(unit.name));
        if (!isFirst)
            break;
    }
    return text;
}

std::string TimeManager::FormatShort(double seconds) const
{
    return FormatDynamicTimer(seconds, 1); // a unit may have a blank of its own: "5 Std."
}

std::string TimeManager::FormatWithRestriction(double seconds) const
{
    return seconds >= double(units[0].seconds) ? _texts->Get("WEEKS") : Format(seconds);
}

std::string TimeManager::FormatDynamicTimer(double seconds, int32_t maxCounter) const
{
    auto counts = CountUnits(seconds);
    size_t first = 0;
    // Stops at the seconds even if they are 0, so that there is a unit to write.
    while (first + 1 < counts.size() && counts[first] == 0)
        ++first;
    // A maxCounter below 1 counts as 1, and the end never passes the table. 90,300 s with 3 units
    // starts at the days and ends before the seconds: 1 day, 01 hours, 05 minutes.
    size_t end = std::min(first + size_t(std::max(maxCounter, 1)), counts.size());

    std::string text = fmt::format("{}{}", counts[first], _texts->Get(units[first].name));
    for (size_t i = first + 1; i < end; ++i)
        text += fmt::format(" {:02}{}", counts[i], _texts->Get(units[i].name));
    return text;
}

std::string TimeManager::TimeSpanFrom(TimeSpan span)
{
    return DateTime(span.Ticks()).ToString(span.Hours() >= 1 ? "H:mm:ss" : "mm:ss");
}

std::string TimeManager::GetTimeAgo(DateTime date) const
{
    // A date ahead of the clock counts as 0 seconds ago.
    auto seconds = std::max(int64_t(0), int64_t((_clock->GetTime().dateTime - date).TotalSeconds()));
    size_t unit = 1; // weeks are told as days
    // Comparing with at least 1 ends the search at the seconds for an age of 0, too; otherwise it
    // would run past the table. 7,200 s stops at the hours and gives 2.
    while (units[unit].seconds > std::max(seconds, int64_t(1)))
        ++unit;
    return fmt::format("{}{}", seconds / units[unit].seconds, _texts->Get(units[unit].name));
}

// --- Dates

std::string TimeManager::WriteDate(DateTime date) const
{
    return fmt::format(
        "{} {} {}", date.Day(), _texts->Get(fmt::format("MON_{}", date.Month())), date.ToString("yyyy"));
}

std::string TimeManager::DateFormatFromUnix2(int64_t unixSeconds) const
{
    return WriteDate(DateTime::FromUnixSeconds(unixSeconds));
}

std::string TimeManager::DateFormatFromUnix(int64_t unixSeconds, std::string_view format)
{
    return DateTime::FromUnixSeconds(unixSeconds).ToString(format);
}

std::string TimeManager::DateFormatFromNow2(double gameSeconds) const
{
    return WriteDate(DateTime::Now() + TimeSpan::FromSeconds(Time::Now() - gameSeconds));
}

std::string TimeManager::DateFormatFrom(DateTime date, double seconds)
{
    return (date - TimeSpan::FromSeconds(seconds)).ToString("dd/MM/yyyy");
}

std::string TimeManager::TimeFormatFrom(DateTime date, double seconds)
{
    return (date - TimeSpan::FromSeconds(seconds)).ToString("HH:mm");
}

std::string TimeManager::DateTimeFormatFrom(DateTime date, double seconds)
{
    return (date - TimeSpan::FromSeconds(seconds)).ToString("dd/MM/yyyy HH:mm");
}

}
