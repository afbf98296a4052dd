#pragma once

#include "base/Utf8.h"

// In which script a text is written. For a game with a font for each; ours find missing letters by
// themselves.
namespace Game::AsyncText {

using Ranges = std::initializer_list<std::pair<char32_t, char32_t>>;

inline bool HasAnyOf(std::string_view text, Ranges ranges)
{
    for (size_t at = 0; at < text.size();) {
        char32_t character = ReadForward(text, at);
        if (std::ranges::any_of(
                ranges, [&](auto range) { return range.first <= character && character <= range.second; }))
            return true;
    }
    return false;
}

inline bool IsContainsArabic(std::string_view text)
{
    return HasAnyOf(text, {{0x0600, 0x06FF}, {0xFB50, 0xFDFF}, {0xFE70, 0xFEFF}});
}

inline bool IsContainsCjk(std::string_view text)
{
    return HasAnyOf(text, {{0x4E00, 0x9FFF}, {0x3041, 0x30FF}});
}

inline bool IsContainsKorean(std::string_view text)
{
    return HasAnyOf(text, {{0x1100, 0x11FF}, {0xAC00, 0xD7A3}});
}

}
