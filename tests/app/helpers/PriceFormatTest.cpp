/*
 * Pins down how amounts are shortened to K, M, B, T and Q, and how the digit limits and rounding
 * differ between the formatting functions. Expected strings are exact, so a change of rounding
 * shows up here.
 */
#include "app/helpers/PriceFormat.h"

using namespace Game;

TEST(PriceFormat, ShortensWhatHasTooManyDigits)
{
    // Two decimals are kept, rounded down: 12,345 gives 12.34K, and -1,234 gives -1.24K because
    // down is away from zero there. 999,600,000 moves up to 1B, but 999,999 stays 999.99K.
    struct {
        int64_t value;
        int32_t maxDigit;
        std::string text;
    } const cases[] = {
        {999, 5, "999"},
        {12'345, 5, "12.34K"},
        {12'345, 6, "12,345"},
        {-1'234, 5, "-1.24K"},
        {999'999, 5, "999.99K"},
        {1'000'000, 5, "1M"},
        {999'400'000, 5, "999.4M"},
        {999'600'000, 5, "1B"},
        {1'000'000'000'000'000, 5, "1Q"},
        {10'000'000'000'000'000, 5, "10000T"},
        {std::numeric_limits<int64_t>::min(), 5, "-9223372.04T"},
    };
    for (const auto& [value, maxDigit, text] : cases)
        EXPECT_EQ(PriceFormat::Format(value, maxDigit), text);
    EXPECT_EQ(PriceFormat::Format(-50'000), "-50,000");
    EXPECT_EQ(PriceFormat::Format(9'999), "9,999");
    EXPECT_EQ(PriceFormat::Format(50'000), "50K");
}

TEST(PriceFormat, HasOtherLimitsForOtherScreens)
{
    EXPECT_EQ(PriceFormat::FormatForFortune(1'234), "1.23K");
    EXPECT_EQ(PriceFormat::FormatSixDigit(999'999), "999,999");
    // Halves go to the even digit: 1.235 becomes 1.24 and 1.225 becomes 1.22.
    EXPECT_EQ(PriceFormat::FormatSixDigit(1'235'000), "1.24M");
    EXPECT_EQ(PriceFormat::FormatSixDigit(1'225'000), "1.22M");
    EXPECT_EQ(PriceFormat::FormatForPoker(12'345), "12,345");
    EXPECT_EQ(PriceFormat::FormatForPoker(1'050'000), "1.05M");
    // Here digits are cut towards zero, so -2.509999 becomes -2.50 and loses its last zero.
    EXPECT_EQ(PriceFormat::FormatForPoker(-2'509'999), "-2.5M");
    EXPECT_EQ(PriceFormat::FormatForPoker(123'456'789'012'345'678), "123.45Q");
    EXPECT_EQ(PriceFormat::FormatShortDigitNumber(1'239, 1'000), "1.23");
    EXPECT_EQ(PriceFormat::FormatShortDigitNumber(12'390, 1'000), "12.3");
    // Three digits remain in each case. 12.39 is cut to 12.3, but 123.9 is rounded to 124.
    EXPECT_EQ(PriceFormat::FormatShortDigitNumber(123'900, 1'000), "124");
}
