/*
 * Decodes and encodes UTF-8 one character at a time and converts between byte offsets and UTF-16
 * indices. ReadForward does the decoding: ReadBackward tries it from earlier starts, and the index
 * functions walk the text with it from the beginning, so they cost more the further they go. Kinds
 * and letter cases come from utf8proc.
 */
#include "base/Utf8.h"

#include <utf8proc.h>

namespace Base {

static constexpr char32_t lastOfOneUnit = 0xFFFF;

static size_t UnitsOf(char32_t character)
{
    return character > lastOfOneUnit ? 2 : 1;
}

char32_t ReadForward(std::string_view text, size_t& at)
{
    if (at >= text.size())
        return 0;
    auto byte = uint8_t(text[at]);
    if (byte < 0x80) {
        ++at;
        return byte;
    }
    utf8proc_int32_t character = 0;
    auto start = reinterpret_cast<const utf8proc_uint8_t*>(text.data() + at);
    auto size = utf8proc_iterate(start, utf8proc_ssize_t(text.size() - at), &character);
    // utf8proc_iterate answers a negative number for malformed bytes. Moving on by one byte even
    // then is what lets loops over the text come to an end.
    at += size > 0 ? size_t(size) : 1;
    return size > 0 ? char32_t(character) : replacementCharacter;
}

char32_t ReadBackward(std::string_view text, size_t& at)
{
    constexpr size_t longest = 4;
    size_t end = std::min(at, text.size());
    for (size_t length = 1; length <= std::min(longest, end); ++length) {
        size_t next = end - length;
        char32_t character = ReadForward(text.substr(0, end), next);
        // Only a start whose character ends exactly at `end` counts. A stray byte also does so at
        // length 1, hence the second test; a longer match may be a real U+FFFD, which takes three
        // bytes. In "aé" with `at` 3, length 1 fails, length 2 reads é, and `at` becomes 1.
        if (next == end && (length > 1 || character != replacementCharacter)) {
            at = end - length;
            return character;
        }
    }
    at = end > 0 ? end - 1 : 0;
    return end > 0 ? replacementCharacter : 0;
}

void Append(std::string& text, char32_t character)
{
    // Surrogate halves and numbers above 0x10FFFF have no valid UTF-8 form. Whatever passes fits
    // into the four bytes below.
    if (!utf8proc_codepoint_valid(utf8proc_int32_t(character)))
        character = replacementCharacter;
    utf8proc_uint8_t bytes[4];
    auto size = utf8proc_encode_char(utf8proc_int32_t(character), bytes);
    text.append(reinterpret_cast<const char*>(bytes), size_t(size));
}

size_t Utf16Length(std::string_view text)
{
    return Utf16IndexAt(text, text.size());
}

size_t Utf16IndexAt(std::string_view text, size_t byte)
{
    size_t index = 0;
    for (size_t at = 0; at < text.size();) {
        char32_t character = ReadForward(text, at);
        // `at` is already behind the character, so one that `byte` lies inside isn't counted: in
        // "😀a", byte 2 gives 0 and byte 4 gives 2.
        if (at > byte)
            break;
        index += UnitsOf(character);
    }
    return index;
}

size_t ByteAtUtf16Index(std::string_view text, size_t index)
{
    size_t at = 0;
    while (at < text.size()) {
        size_t next = at;
        size_t units = UnitsOf(ReadForward(text, next));
        // Stops before a character whose two units the index would split: in "😀a", index 1 gives
        // byte 0 and index 2 gives byte 4.
        if (units > index)
            break;
        index -= units;
        at = next;
    }
    return at;
}

CharacterKind KindOf(char32_t character)
{
    // Has to come before the category, by which U+1F600 would be a Symbol.
    if (character > lastOfOneUnit)
        return CharacterKind::Surrogate;

    switch (utf8proc_category(utf8proc_int32_t(character))) {
    case UTF8PROC_CATEGORY_LU:
    case UTF8PROC_CATEGORY_LL:
    case UTF8PROC_CATEGORY_LT:
    case UTF8PROC_CATEGORY_LM:
    case UTF8PROC_CATEGORY_LO:
        return CharacterKind::Letter;
    case UTF8PROC_CATEGORY_ND:
        return CharacterKind::Digit;
    case UTF8PROC_CATEGORY_SO:
        return CharacterKind::Symbol;
    case UTF8PROC_CATEGORY_MN:
        return CharacterKind::Mark;
    case UTF8PROC_CATEGORY_ZS:
        return CharacterKind::Space;
    case UTF8PROC_CATEGORY_CS:
        return CharacterKind::Surrogate;
    default:
        return CharacterKind::Other;
    }
}

char32_t ToLower(char32_t character)
{
    return char32_t(utf8proc_tolower(utf8proc_int32_t(character)));
}

char32_t ToUpper(char32_t character)
{
    if (character == U'ß') // its capital letter is missing from most fonts
        return character;
    return char32_t(utf8proc_toupper(utf8proc_int32_t(character)));
}

}
