/*
 * Writes amounts in full or as a number with a letter. The public functions decide up to where an
 * amount is written in full; beyond that Shorten picks the unit and a writer counts its
 * hundredths. Cutting and rounding are done on integers, and only the finished count becomes a
 * double. FormatForPoker does without Shorten, and its units reach up to Q.
 */
#include "app/helpers/PriceFormat.h"

#include "base/NumberFormat.h"
#include "engine/platform/App.h"

namespace Game {

namespace {

struct Unit {
    int64_t size;
    const char* letter;
};
// In ascending order, as LargestUnit and Shorten step to the next unit by its address.
constexpr Unit units[] = {
    {1'000, "K"},
    {1'000'000, "M"},
    {1'000'000'000, "B"},
    {1'000'000'000'000, "T"},
    {1'000'000'000'000'000, "Q"},
};
constexpr const Unit *trillion = units + 3, *quadrillion = units + 4;

const Unit& LargestUnit(int64_t value, const Unit* limit)
{
    const Unit* unit = units;
    // Dividing rather than comparing makes this work for negative amounts too. 1,500,000 contains
    // a million but no billion, so it gets M. Amounts below 1,000 still get K.
    while (unit < limit && value / unit[1].size != 0)
        ++unit;
    return *unit;
}

// How many parts the value has, when a unit has `parts` of them.
int64_t CountDown(int64_t value, int64_t unit, int64_t parts)
{
    // In 128 bits, because a large amount times 100 doesn't fit into 64.
    __int128 all = __int128(value) * parts;
    // Division cuts towards 0, so a negative rest takes one more off: -12,345 in hundredths of
    // 1,000 is -1235, not -1234.
    return int64_t(all / unit - (all % unit < 0));
}

// The same, but the nearest number; of two the even one.
int64_t CountNearest(int64_t value, int64_t unit, int64_t parts)
{
    int64_t below = CountDown(value, unit, parts);
    __int128 rest = __int128(value) * parts - __int128(below) * unit;
    // The rest is never negative, as `below` was rounded down. 1,235,000 is 123.5 hundredths of a
    // million and becomes 124; 1,245,000 is 124.5 and becomes 124 as well.
    bool isUp = rest * 2 > unit || (rest * 2 == unit && below % 2 != 0);
    return below + isUp;
}

std::string WriteInFull(int64_t value)
{
    return FormatNumber(value, "N0");
}

std::string Shorten(int64_t value, std::string (*write)(int64_t, int64_t) = PriceFormat::FormatDigitNumber)
{
    const Unit& unit = LargestUnit(value, trillion);
    // From M on, what rounds to 1000 units takes the next letter: 999,600,000 is "1B". The
    // addresses can be compared because LargestUnit returns a reference into the table.
    if (&unit != units && CountNearest(value, unit.size, 1) == 1000)
        return std::string("1") + (&unit)[1].letter;
    return write(value, unit.size) + unit.letter;
}

}

std::string PriceFormat::Format(int64_t value)
{
    return value < 10'000 ? FormatWhite(value) : Shorten(value);
}

std::string PriceFormat::Format(int64_t value, int32_t maxDigit)
{
    if (std::ssize(std::to_string(value)) < maxDigit)
        return WriteInFull(value);
    // Small amounts stay in full even if they have too many digits for `maxDigit`, since K is the
    // smallest unit.
    return value > -1000 && value < 1000 ? FormatWhite(value) : Shorten(value);
}

std::string PriceFormat::FormatForFortune(int64_t value)
{
    return value < 1'000 ? FormatWhite(value) : Shorten(value);
}

std::string PriceFormat::FormatSixDigit(int64_t value)
{
    return value < 1'000'000 ? FormatWhite(value) : Shorten(value, FormatSixDigitNumber);
}

std::string PriceFormat::FormatForPoker(int64_t number)
{
    const Unit& unit = LargestUnit(number, quadrillion);
    if (&unit == units)
        return WriteInFull(number);
    // Dividing the unit first avoids an overflow: 1,239,999 / 10,000 is 123, which gives 1.23.
    return NumberText(double(number / (unit.size / 100)) / 100) + unit.letter;
}

std::string PriceFormat::FormatWhite(int64_t value)
{
    return FormatNumber(value, "N0", App::GetCulture().numbers);
}

std::string PriceFormat::FormatDigitNumber(int64_t value, int64_t unit)
{
    return NumberText(double(CountDown(value, unit, 100)) / 100);
}

std::string PriceFormat::FormatSixDigitNumber(int64_t value, int64_t unit)
{
    return NumberText(double(CountNearest(value, unit, 100)) / 100);
}

std::string PriceFormat::FormatShortDigitNumber(int64_t value, int64_t unit)
{
    int64_t whole = CountNearest(value, unit, 1);
    if (whole >= 100)
        return std::to_string(whole);
    // The rounded whole decides how many digits follow, but the number itself is cut off: with a
    // unit of 1,000, 12,345 gives 12.3, and 9,996 rounds to 10 and gives 9.9.
    int64_t parts = whole < 10 ? 100 : 10;
    double number = double(CountDown(value, unit, parts)) / double(parts);
    return FormatNumber(number, "0.##", App::GetCulture().numbers);
}

}
