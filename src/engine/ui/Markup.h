#pragma once

#include "base/Color.h"

namespace Engine {

// A character as the player sees it, with what the tags around it ask for.
struct MarkedCharacter {
    char32_t character = 0; // or an Emoji; '\n' ends a line
    uint32_t byte = 0;      // where it begins in the text with its tags, in UTF-8 and in UTF-16 units
    uint32_t utf16 = 0;
    std::optional<Color> color;
    float scale = 1;     // of the text's own size
    float fixedSize = 0; // above 0: the size itself, in place of `scale`
    bool isBold = false;
    int32_t link = -1;   // among the text's links
    int32_t sprite = -1; // a picture of the icon table stands here
};

struct MarkedText {
    std::vector<MarkedCharacter> characters;
    std::vector<std::string> links; // what they lead to

    // Understands <b>, <color=name or #RRGGBB>, <size=40 or 50%>, <uppercase>, <br>, <link=id> and
    // <sprite=number>. Closing tags without an opening one vanish, unknown tags are shown as they stand.
    static MarkedText Read(std::string_view text);
    static MarkedText Plain(std::string_view text);
};

}
