/*
 * Turns the five fields of a schedule into bit masks and searches them for the nearest matching
 * minute. The constructor reads each field once, and afterwards a search only tests bits. Both
 * directions share Find, which walks over the days and, on days that CheckDate accepts, over the
 * minutes.
 */
#include "sdk/shop/offers/CronSchedule.h"

#include "base/Text.h"

#include <regex>

namespace ZandorraSDK {

// Bits 1 to 31, just what ReadField gives for "*" there. CheckDate compares with it, so bit 0 has
// to stay clear.
static constexpr uint32_t everyDayOfMonth = 0xFFFF'FFFE;
static constexpr uint8_t everyDayOfWeek = 0x7F;
static constexpr int32_t minutesPerDay = 24 * 60;

// Throws for anything but 0 to 255. The upper limit also bounds the loop in BitsOf.
static int32_t ReadNumber(const std::string& text)
{
    auto number = ParseNumber<int32_t>(text);
    if (!number || *number < 0 || *number > 255)
        throw std::invalid_argument(fmt::format("'{}' is no number from 0 to 255", text));
    return *number;
}

// Sets a bit for every so many values; with a step of 0 only for the first.
static uint64_t BitsOf(int32_t first, int32_t last, int32_t step = 1)
{
    uint64_t bits = 0;
    // A step of 0 would never end; 256 leaves the range at once, since no value is above 255. The
    // remainder keeps the shift below the 64 bits of the mask. If first is above last, no bit is
    // set.
    for (int32_t value = first; value <= last; value += step ? step : 256)
        bits |= uint64_t(1) << value % 64;
    return bits;
}

static uint64_t ReadField(const std::string& field, int32_t min, int32_t max)
{
    static const std::regex everyFew(R"(\*/(\d+))"), range(R"((\d+)-(\d+)/?(\d+)?)");
    std::smatch found;
    if (std::regex_search(field, found, everyFew))
        return BitsOf(min, max, ReadNumber(found[1]));
    if (std::regex_search(field, found, range))
        return BitsOf(
            ReadNumber(found[1]), ReadNumber(found[2]), found[3].matched ? ReadNumber(found[3]) : 1);
    if (field.find_first_of("0123456789") == field.npos)
        return BitsOf(min, max);

    uint64_t bits = 0;
    for (const std::string& part : Split(field, ",")) {
        // Each part of a list has to be a number by itself, so "1,x" throws.
        int32_t value = ReadNumber(part);
        bits |= BitsOf(value, value);
    }
    return bits;
}

static std::string NumberOfWeekday(const std::string& field)
{
    static constexpr std::string_view names[] = {"SUN", "MON", "TUE", "WED", "THU", "FRI", "SAT"};
    // Sunday is 0. Only a field that is one name as a whole is replaced; all else goes on to
    // ReadField unchanged.
    auto name = std::ranges::find(names, ToUpper(field));
    return name == std::end(names) ? field : fmt::to_string(name - names);
}

CronSchedule::CronSchedule(std::string_view text)
{
    if (text.size() > 1000) // the expressions need some stack for each letter
        throw std::invalid_argument("it is too long");
    std::vector<std::string> fields = Split(text, " ");
    if (fields.size() < 5)
        throw std::invalid_argument("five fields are expected");
    _minutes = ReadField(fields[0], 0, 59);
    _hours = uint32_t(ReadField(fields[1], 0, 23));
    _daysOfMonth = uint32_t(ReadField(fields[2], 1, 31));
    _months = uint16_t(ReadField(fields[3], 1, 12));
    _daysOfWeek = uint8_t(ReadField(NumberOfWeekday(fields[4]), 0, 6));
}

std::optional<DateTime> CronSchedule::GetNextTime(DateTime from, DateTime end) const
{
    // A minute that has begun is over for the search forwards: 12:00:30 becomes 12:01, while
    // 12:00:00 stays and can itself be the answer.
    TimeSpan begun(from.Ticks() % TimeSpan::ticksPerMinute);
    return Find(begun > TimeSpan() ? from - begun + TimeSpan(0, 1, 0) : from, end, 1);
}

std::optional<DateTime> CronSchedule::GetPrevTime(DateTime from, DateTime end) const
{
    // Needs no rounding, as Find drops the seconds: from 12:00:30 it starts at 12:00, which is
    // already past.
    return Find(from, end, -1);
}

// Looks minute by minute, forwards or backwards.
std::optional<DateTime> CronSchedule::Find(DateTime from, DateTime end, int32_t step) const
{
    int32_t minute = int32_t(from.TimeOfDay().TotalMinutes());
    // The step turns the sign, so the count is positive in both directions. It is negative if
    // `end` lies on a day on the wrong side, and then the loop doesn't run.
    int32_t daysLeft = (end.Date() - from.Date()).Days() * step;
    for (DateTime date = from.Date(); daysLeft >= 0; --daysLeft, date += TimeSpan::FromDays(step)) {
        if (CheckDate(date)) {
            for (; minute >= 0 && minute < minutesPerDay; minute += step) {
                if (!(_hours >> minute / 60 & 1 && _minutes >> minute % 60 & 1))
                    continue;
                DateTime time = date + TimeSpan(0, minute, 0);
                bool isInTime = step > 0 ? time <= end : time >= end;
                // The first match is the nearest one. If it is beyond `end`, so are all others.
                return isInTime ? std::optional(time) : std::nullopt;
            }
            // The first day may just have begun too late. A later one is searched in full, so if
            // it has no match, the hours and minutes allow none.
            if (date != from.Date())
                return {}; // at no time of any day
        }
        // Only the first day starts in its middle; the others start at 0:00, or at 23:59 when
        // going backwards.
        minute = step > 0 ? 0 : minutesPerDay - 1;
    }
    return {};
}

// Days of the month and weekdays that are both given add up.
bool CronSchedule::CheckDate(DateTime date) const
{
    if (!(_months >> date.Month() & 1))
        return false;
    bool isDayOfMonth = _daysOfMonth >> date.Day() & 1;
    bool isDayOfWeek = _daysOfWeek >> int32_t(date.DayOfWeek()) & 1;
    // With "*" in one of the two fields, that one is true for each day and the other decides. With
    // "1" and "MON", either the first or a Monday is enough.
    return _daysOfMonth == everyDayOfMonth || _daysOfWeek == everyDayOfWeek ? isDayOfMonth && isDayOfWeek
                                                                            : isDayOfMonth || isDayOfWeek;
}

}
