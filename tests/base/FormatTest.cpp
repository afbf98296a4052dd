/*
 * Checks number patterns, the shortest text of a number and the filling of placeholders.
 * FormatDecimal works on decimal text, so the expected digits don't depend on binary rounding. The
 * rule throughout is that bad input never throws: an unusable pattern leaves the value plain, and
 * a placeholder that can't be filled stays in the text.
 */
#include "base/Format.h"

using namespace Base;

namespace {

ENUM(Colour, (Red), (Blue));
enum class Plain { A = 7 };

struct Case {
    const char* number;
    const char* pattern;
    const char* text;
};

}

TEST(NumberFormatTest, FollowsPatterns)
{
    // Halves round away from zero, so -1234.565 becomes -1,234.57. A carry may add a digit, as
    // 999.95 becomes 1000.0, and -0.04 loses its sign once it rounds to zero.
    for (auto [number, pattern, text] :
        std::initializer_list<Case>{{"1234567", "N0", "1,234,567"}, {"-1234.565", "n2", "-1,234.57"},
            {"999.95", "F1", "1000.0"}, {"5", "F", "5.00"}, {"-5", "D2", "-05"}, {"123", "D2", "123"},
            {"5", "d", "5"}, {"7", "00", "07"}, {"0.5", "0.#", "0.5"}, {"1", "0.#", "1"},
            {"12.3", "#.##", "12.3"}, {"0", "#.##", ""}, {"0.5", "##.#", ".5"}, {"-0.04", "0.0", "0.0"},
            {"1234", "###,###,###,##0", "1,234"}, {"1234.5", "#,##0.00", "1,234.50"}, {"3", "x0%", "x3%"},
            {"3", ".00", "3.00"}, {"123", "#,##0", "123"}, {"9.5", "0", "10"}})
        EXPECT_EQ(FormatDecimal(number, pattern), text) << number << " by " << pattern;
}

TEST(NumberFormatTest, LeavesWhatDoesNotFit)
{
    for (auto [number, pattern, text] :
        std::initializer_list<Case>{{"1.5", "", "1.5"}, {"1.5", "yyyy", "1.5"}, {"1.5", "N-1", "1.5"},
            {"nan", "N0", "nan"}, {"", "N0", ""}, {"-", "0", "-"}, {"00:01", "0", "00:01"}})
        EXPECT_EQ(FormatDecimal(number, pattern), text) << number << " by " << pattern;
    EXPECT_EQ(FormatNumber(1234.5, "N1", {.group = " ", .point = ","}), "1 234,5");
    // The smallest int64_t has no positive counterpart, so its digits can't be had by negating it.
    EXPECT_EQ(FormatNumber(INT64_MIN, "N0"), "-9,223,372,036,854,775,808");
}

TEST(NumberFormatTest, WritesTheShortestText)
{
    // The float must not be widened first, since as a double it would need many more digits.
    EXPECT_EQ(NumberText(0.1f), "0.1");
    EXPECT_EQ(NumberText(0.1), "0.1");
    EXPECT_EQ(NumberText(100.0), "100");
    // No exponent is written: a sign, "0." and 324 decimals make 327 characters. The largest
    // double below has 309 digits and a sign.
    EXPECT_EQ(NumberText(-5e-324).size(), 327u);
    EXPECT_EQ(NumberText(-1.7976931348623157e308).size(), 310u);
}

TEST(FormatTest, WritesEveryKindOfValue)
{
    DateTime date(2024, 2, 29, 12, 30, 0);
    EXPECT_EQ(Format("{0} {1} {2} {3}", true, 'c', "text", std::string("string")), "True c text string");
    EXPECT_EQ(
        Format("{0:F2} {1} {2} {3:00}", 1.5f, 0.1f, uint64_t(-1), 7), "1.50 0.1 18446744073709551615 07");
    EXPECT_EQ(Format("{0:yyyy-MM-dd HH-mm-ss} {0} {1}", date, TimeSpan(0, 1, 0)),
        "2024-02-29 12-30-00 2024-02-29T12:30:00 00:01:00");
    EXPECT_EQ(Format("{0} {1} {2}", Colour::Blue, Plain::A, std::optional(5)), "Blue 7 5");
    // Null pointers and empty optionals write nothing.
    EXPECT_EQ(Format("[{0}{1}{2}]", nullptr, std::optional<int>(), static_cast<const char*>(nullptr)), "[]");
}

TEST(FormatTest, SurvivesBadTexts)
{
    EXPECT_EQ(Format("{1}{0}", 1, 2, 3), "21");
    EXPECT_EQ(Format("{{0}} {0}", 1), "{0} 1");
    // None of these holds a placeholder that one argument can fill, so each comes back unchanged.
    for (const char* text : {"", "{", "}", "{}", "{a}", "{1}", "{-1}", "{0", "{99999999999}", "a { b } c"})
        EXPECT_EQ(Format(text, 5), text);
    // The first two braces become one, and the third opens the placeholder.
    EXPECT_EQ(Format("{{{0}", 5), "{5");
    EXPECT_EQ(Format("{0:zz}{0:}", 5), "55");
}
