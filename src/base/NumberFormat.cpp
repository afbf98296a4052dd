/*
 * Formats decimal numbers digit by digit on text, so rounding follows the written digits rather
 * than binary fractions. FormatDecimal splits the number into sign, whole and fraction, reads the
 * pattern as a letter form or else as a picture, and passes both to Write. Where either cannot be
 * read, the number's text comes back unchanged. NumberText avoids exponents, which ReadDecimal
 * would refuse.
 */
#include "base/NumberFormat.h"

#include "base/Text.h"

#include <charconv>

namespace Base {

namespace {

constexpr std::string_view digits = "0123456789";
constexpr std::string_view places = "0#";

// The form of a number that a pattern asks for.
struct Layout {
    size_t minWhole = 1;
    size_t minDecimals = 0;
    size_t maxDecimals = 0;
    bool hasGroups = false;
    std::string_view before = {};
    std::string_view after = {};
};

struct Decimal {
    bool isNegative = false;
    std::string whole; // without leading zeros
    std::string fraction;
};

// Digits must stand before the point: "5." is read, ".5" and "+5" are not.
std::optional<Decimal> ReadDecimal(std::string_view text)
{
    Decimal decimal;
    decimal.isNegative = text.starts_with('-');
    text.remove_prefix(decimal.isNegative);

    size_t point = std::min(text.find('.'), text.size());
    std::string_view whole = text.substr(0, point);
    std::string_view fraction = text.substr(std::min(point + 1, text.size()));
    if (whole.empty() || whole.find_first_not_of(digits) != whole.npos ||
        fraction.find_first_not_of(digits) != fraction.npos)
        return std::nullopt;

    // A whole part of zeros becomes empty; Write pads it again as far as the layout asks.
    decimal.whole = whole.substr(std::min(whole.find_first_not_of('0'), whole.size()));
    decimal.fraction = fraction;
    return decimal;
}

// Carries through trailing nines: "199" becomes "200", "99" becomes "100" and an empty text "1".
void Increment(std::string& number)
{
    size_t at = number.size();
    while (at > 0 && number[at - 1] == '9')
        number[--at] = '0';
    if (at > 0)
        ++number[at - 1];
    else
        number.insert(0, "1");
}

void Round(Decimal& decimal, size_t decimals)
{
    if (decimal.fraction.size() <= decimals)
        return;
    bool goesUp = decimal.fraction[decimals] >= '5';
    // Both parts are joined so that a carry can cross the point: 9.96 to one decimal goes from
    // "99" to "100", then splits into "10" and "0".
    std::string number = decimal.whole + decimal.fraction.substr(0, decimals);
    if (goesUp)
        Increment(number);
    decimal.whole = number.substr(0, number.size() - decimals);
    decimal.fraction = number.substr(number.size() - decimals);
}

// "N2" and its like.
std::optional<Layout> ReadStandardPattern(std::string_view pattern)
{
    if (pattern.empty() || pattern.size() > 3 || pattern.find_first_not_of(digits, 1) != pattern.npos)
        return std::nullopt;
    auto count = ParseNumber<uint32_t>(pattern.substr(1));
    // Setting this bit turns a capital letter into a small one, so "N2" and "n2" are alike.
    switch (pattern[0] | 0x20) {
    case 'd':
        return Layout{.minWhole = count.value_or(1)};
    case 'f':
        return Layout{.minDecimals = count.value_or(2), .maxDecimals = count.value_or(2)};
    case 'n':
        return Layout{.minDecimals = count.value_or(2), .maxDecimals = count.value_or(2), .hasGroups = true};
    default:
        return std::nullopt;
    }
}

size_t CountPlaces(std::string_view pattern)
{
    return size_t(std::ranges::count_if(pattern, [](char sign) { return places.find(sign) != places.npos; }));
}

// "#,##0.00" and its like.
std::optional<Layout> ReadPicture(std::string_view pattern)
{
    size_t first = pattern.find_first_of(places);
    if (first == pattern.npos)
        return std::nullopt;
    // In ".00" the point belongs to the picture; left in the text before it, the decimals would
    // count as whole places.
    if (first > 0 && pattern[first - 1] == '.')
        --first;
    size_t end = pattern.find_last_of(places) + 1;
    std::string_view picture = pattern.substr(first, end - first);

    size_t point = std::min(picture.find('.'), picture.size());
    std::string_view whole = picture.substr(0, point);
    std::string_view decimals = picture.substr(point);
    // From the first 0 on, each whole place is required, and so is each decimal place up to the
    // last 0: "0.0#" needs one decimal and allows two. Without a 0 among the decimals, npos + 1
    // wraps to 0 and none is required.
    return Layout{
        .minWhole = CountPlaces(whole.substr(std::min(whole.find('0'), whole.size()))),
        .minDecimals = CountPlaces(decimals.substr(0, decimals.rfind('0') + 1)),
        .maxDecimals = CountPlaces(decimals),
        .hasGroups = whole.find(',') != whole.npos,
        .before = pattern.substr(0, first),
        .after = pattern.substr(end),
    };
}

std::string Write(Decimal decimal, const Layout& layout, const NumberSigns& signs)
{
    Round(decimal, layout.maxDecimals);
    auto& [isNegative, whole, fraction] = decimal;
    // Tested after rounding, so that -0.001 with two decimals gives "0.00" without a minus.
    bool isZero = (whole + fraction).find_first_not_of('0') == std::string::npos;

    if (whole.size() < layout.minWhole)
        whole.insert(0, layout.minWhole - whole.size(), '0');
    // Groups go in from the right, so positions further left stay valid: 1234567 gets its signs at
    // 4, then at 1.
    for (size_t at = whole.size(); layout.hasGroups && at > 3;)
        whole.insert(at -= 3, signs.group);

    // Drops trailing zeros, but keeps the required decimals: 1.50 by "0.0#" ends as "1.5".
    fraction.erase(
        std::max(fraction.find_last_not_of('0') + 1, std::min(layout.minDecimals, fraction.size())));
    if (fraction.size() < layout.minDecimals)
        fraction.append(layout.minDecimals - fraction.size(), '0');

    std::string text = isNegative && !isZero ? "-" : "";
    text += layout.before;
    text += whole;
    if (!fraction.empty())
        text += signs.point + fraction;
    text += layout.after;
    return text;
}

template <class Number> std::string ShortestText(Number number)
{
    std::array<char, 400> text; // the smallest double has 326 characters
    auto end = std::to_chars(text.data(), text.data() + text.size(), number, std::chars_format::fixed).ptr;
    return {text.data(), end};
}

}

std::string NumberText(float number)
{
    return ShortestText(number);
}

std::string NumberText(double number)
{
    return ShortestText(number);
}

std::string FormatDecimal(std::string_view number, std::string_view pattern, const NumberSigns& signs)
{
    auto decimal = ReadDecimal(number);
    auto layout = ReadStandardPattern(pattern);
    if (!layout)
        layout = ReadPicture(pattern);
    return decimal && layout ? Write(std::move(*decimal), *layout, signs) : std::string(number);
}

}
