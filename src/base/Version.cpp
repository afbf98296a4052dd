/*
 * Splits a text at its dots and accepts two to four numbers, none negative: "1.2.3" gives {1, 2,
 * 3}, "7" gives none.
 */
#include "base/Version.h"

#include "base/Text.h"

namespace Base {

std::optional<std::vector<int32_t>> ReadVersion(std::string_view text)
{
    std::vector<int32_t> parts;
    for (const std::string& part : Split(text, ".")) {
        auto number = ParseNumber<int32_t>(part);
        if (!number || *number < 0)
            return {};
        parts.push_back(*number);
    }
    if (parts.size() < 2 || parts.size() > 4)
        return {};
    return parts;
}

}
