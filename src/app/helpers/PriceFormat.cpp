#include "app/helpers/PriceFormat.h"

#include "base/NumberFormat.h"

namespace Game {

static std::string WriteInFull(int64_t value)
{
    return FormatNumber(value, "N0");
}

// With two digits of the fraction, the rest cut off downwards.
static std::string Shorten(int64_t value)
{
    static constexpr const char* letters[] = {"K", "M", "B", "T", "Q"};
    int64_t unit = 1000;
    size_t letter = 0;
    while (letter < 3 && (value / 1000 >= unit || value / 1000 <= -unit)) {
        unit *= 1000;
        ++letter;
    }

    bool isAlmostNext = value >= unit / 2 * 1999 && value <= unit / 2 * 2001;
    if (letter > 0 && isAlmostNext)
        return std::string("1") + letters[letter + 1];

    int64_t hundredth = unit / 100;
    int64_t hundredths = value / hundredth - (value % hundredth < 0);
    return NumberText(double(hundredths) / 100) + letters[letter];
}

std::string PriceFormat::Format(int64_t value)
{
    return value < 10'000 ? WriteInFull(value) : Shorten(value);
}

std::string PriceFormat::Format(int64_t value, int32_t maxDigit)
{
    bool isShort = std::ssize(std::to_string(value)) < maxDigit || (value > -1000 && value < 1000);
    return isShort ? WriteInFull(value) : Shorten(value);
}

}
