/*
 * Changes case, compares without regard to case, cuts, joins and parses texts. The case functions
 * go through a text one character at a time with ReadForward or ReadBackward, which move the
 * position handed to them. The comparisons bring both sides to upper case as they go and build no
 * converted copy. Replace rests on Split, and ParseNumber on Trim.
 */
#include "base/Text.h"

#include "base/Utf8.h"

#include <charconv>
#include <cmath>

namespace Base {

static std::string Convert(std::string_view text, char32_t (*convert)(char32_t))
{
    std::string converted;
    // Only a first guess, since a converted letter may need more or fewer bytes than the original.
    converted.reserve(text.size());
    for (size_t at = 0; at < text.size();)
        Append(converted, convert(ReadForward(text, at)));
    return converted;
}

std::string ToLower(std::string_view text)
{
    // Convert's parameter type picks the overload for a single character, not this function.
    return Convert(text, ToLower);
}

std::string ToUpper(std::string_view text)
{
    return Convert(text, ToUpper);
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b)
{
    size_t atA = 0;
    size_t atB = 0;
    while (atA < a.size() && atB < b.size()) {
        if (ToUpper(ReadForward(a, atA)) != ToUpper(ReadForward(b, atB)))
            return false;
    }
    // Both must be used up: "ab" against "abc" leaves the loop with one letter unread and is not
    // equal. Sizes are not compared beforehand, because equal letters may differ in their number
    // of bytes.
    return atA == a.size() && atB == b.size();
}

bool StartsWithIgnoringCase(std::string_view text, std::string_view start)
{
    size_t at = 0;
    for (size_t atStart = 0; atStart < start.size();) {
        if (ToUpper(ReadForward(text, at)) != ToUpper(ReadForward(start, atStart)))
            return false;
    }
    return true;
}

bool EndsWithIgnoringCase(std::string_view text, std::string_view end)
{
    size_t at = text.size();
    for (size_t atEnd = end.size(); atEnd > 0;) {
        if (ToUpper(ReadBackward(text, at)) != ToUpper(ReadBackward(end, atEnd)))
            return false;
    }
    return true;
}

std::vector<std::string> Split(std::string_view text, std::string_view separator)
{
    std::vector<std::string> parts;
    // An empty separator would be found at 0 forever without shortening the text, so the loop is
    // skipped.
    size_t end = separator.empty() ? text.npos : text.find(separator);
    while (end != text.npos) {
        parts.emplace_back(text.substr(0, end));
        text.remove_prefix(end + separator.size());
        end = text.find(separator);
    }
    parts.emplace_back(text);
    return parts;
}

std::string_view SplitStringByStartEnd(std::string_view text, std::string_view start, std::string_view end)
{
    if (size_t at = text.rfind(start); at != text.npos)
        text.remove_prefix(at + start.size());
    return text.substr(0, text.find(end));
}

std::string_view Trim(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n\v\f";
    // For blanks only, the start becomes the size, and the count wraps around to a huge number
    // that substr cuts down to nothing.
    size_t start = std::min(text.find_first_not_of(blanks), text.size());
    return text.substr(start, text.find_last_not_of(blanks) + 1 - start);
}

std::string Replace(std::string_view text, std::string_view sought, std::string_view replacement)
{
    return Join(Split(text, sought), replacement);
}

template <class T> std::optional<T> ParseNumber(std::string_view text)
{
    text = Trim(text);
    // from_chars takes no leading plus. "+-5" keeps its plus and so fails.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);

    T number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Stopping early is a failure too: "12a" ends at the "a".
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    // from_chars also reads "inf" and "nan".
    if constexpr (std::is_floating_point_v<T>) {
        if (!std::isfinite(number))
            return std::nullopt;
    }
    return number;
}

// The template's body is visible only here, so another T needs its own line.
template std::optional<int32_t> ParseNumber(std::string_view);
template std::optional<uint32_t> ParseNumber(std::string_view);
template std::optional<int64_t> ParseNumber(std::string_view);
template std::optional<uint64_t> ParseNumber(std::string_view);
template std::optional<float> ParseNumber(std::string_view);
template std::optional<double> ParseNumber(std::string_view);

}
