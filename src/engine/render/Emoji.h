#pragma once

#include "engine/assets/Texture.h"

namespace Engine {

// The coloured pictures that are written like letters. One made of several characters, such as a flag or a
// family, counts as a single one with a number of its own, beyond those of all characters. So do letters with
// their marks, and syllables that are drawn as one.
namespace Emoji {

// The character or picture that starts at byte `at`, which moves behind it. 0 at the end.
char32_t ReadForward(std::string_view text, size_t& at);
// `TextOf` writes what was read there as text, and `FirstOf` gives the first character of it.
std::string TextOf(char32_t character);
char32_t FirstOf(char32_t character);

bool Has(char32_t character);
// Whether it is coloured everywhere. Older signs, such as a heart, are letters too.
bool IsAlwaysColored(char32_t character);

// The picture of a character, which is a square.
Texture& PictureOf(char32_t character);
// The picture that the whole text stands for, or none.
Ref<Texture> Find(std::string_view text);

}

}
