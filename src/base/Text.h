#pragma once

#include "base/Namespaces.h"

// What texts need everywhere. Nothing here depends on the country that the device is set to.
namespace Base {

std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);

bool EqualsIgnoringCase(std::string_view a, std::string_view b);
bool StartsWithIgnoringCase(std::string_view text, std::string_view start);
bool EndsWithIgnoringCase(std::string_view text, std::string_view end);

// Empty parts are kept, so there is always at least one. An empty separator splits nothing.
std::vector<std::string> Split(std::string_view text, std::string_view separator);

// What stands between the last `start` and the first `end` after it: "d" of "a[b]c[d]e". A mark that is
// missing leaves that side whole. For texts of services, none of which has such marks so far.
std::string_view SplitStringByStartEnd(std::string_view text, std::string_view start, std::string_view end);

template <class Parts> std::string Join(const Parts& parts, std::string_view separator)
{
    std::string text;
    bool isFirst = true;
    for (const auto& part : parts) {
        if (!isFirst)
            text += separator;
        text += part;
        isFirst = false;
    }
    return text;
}

// The text without blanks, tabs and line breaks at both ends. A part of `text`, valid as long as that is.
std::string_view Trim(std::string_view text);

std::string Replace(std::string_view text, std::string_view sought, std::string_view replacement);

// The whole text as a number, blanks around it left aside. None for anything else and for what T cannot hold.
// T is int32_t, uint32_t, int64_t, uint64_t, float or double.
template <class T> std::optional<T> ParseNumber(std::string_view text);

}
