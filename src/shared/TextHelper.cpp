/*
 * Checks a text character by character and stops at the first that is neither letter nor digit,
 * nor among the symbols or ranges; an empty text passes.
 */
#include "shared/TextHelper.h"

#include "base/Find.h"
#include "base/Utf8.h"

namespace Shared {

static bool IsWithin(char32_t character, const List<ValueRange<uint16_t>>& ranges)
{
    auto holds = [&](char32_t unit) {
        return FindFirst(ranges, [&](const auto& range) { return range.Match(static_cast<uint16_t>(unit)); });
    };
    if (character < 0x10000)
        return holds(character);
    // The ranges hold 16-bit units, so a larger character is split into its surrogates: U+1F600
    // becomes D83D and DE00. Both must match, though not the same range.
    return holds(0xD7C0 + (character >> 10)) && holds(0xDC00 + (character & 0x3FF));
}

static bool Holds(std::string_view symbols, char32_t character)
{
    for (size_t at = 0; at < symbols.size();) {
        if (ReadForward(symbols, at) == character)
            return true;
    }
    return false;
}

bool ContainsKnownSymbols(
    std::string_view text, std::string_view allowedSymbols, const List<ValueRange<uint16_t>>& unicodeRanges)
{
    for (size_t at = 0; at < text.size();) {
        char32_t character = ReadForward(text, at);
        CharacterKind kind = KindOf(character);
        if (kind != CharacterKind::Letter && kind != CharacterKind::Digit &&
            !Holds(allowedSymbols, character) && !IsWithin(character, unicodeRanges))
            return false;
    }
    return true;
}

}
