#pragma once

#include "base/Namespaces.h"

#include <cstddef>

// All texts are UTF-8. A byte that belongs to no character reads as one `replacementCharacter`.
namespace Base {

constexpr char32_t replacementCharacter = 0xFFFD;

// The character that starts at byte `at`, which moves behind it. 0 at the end.
char32_t ReadForward(std::string_view text, size_t& at);

// The character that ends at byte `at`, which moves to its start. 0 at the start.
char32_t ReadBackward(std::string_view text, size_t& at);

void Append(std::string& text, char32_t character);

// Servers and stored texts count in UTF-16 units. An index inside a character belongs to its start, one
// beyond the text to its end.
size_t Utf16Length(std::string_view text);
size_t Utf16IndexAt(std::string_view text, size_t byte);
size_t ByteAtUtf16Index(std::string_view text, size_t index);

enum class CharacterKind {
    Other,
    Letter,
    Digit,
    Symbol,    // pictures and signs such as a degree sign, but not those of maths or money
    Mark,      // drawn over the character before it
    Space,     // of any width, but no line breaks
    Surrogate, // whatever takes two units in UTF-16, which is how the game's rules tell most emoji
};

CharacterKind KindOf(char32_t character);

// Gives one character for one character, the same in every country.
char32_t ToLower(char32_t character);
char32_t ToUpper(char32_t character);

}
