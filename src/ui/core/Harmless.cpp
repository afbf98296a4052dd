#include "ui/core/Harmless.h"

#include "base/Text.h"

namespace Game {

std::string Harmless(std::string_view text)
{
    std::string harmless = Replace(text, "<", "<\u2060"); // an invisible sign, with which no tag begins
    std::ranges::replace_if(harmless, [](unsigned char letter) { return std::iscntrl(letter); }, ' ');
    return harmless;
}

}
