#pragma once

#include "base/Color.h"

namespace Game::StringExtension {

// The six or eight digits of a colour, with or without a "#".
inline std::optional<Color> TryParseColor(std::string_view digits)
{
    digits.remove_prefix(std::min(digits.find_first_not_of('#'), digits.size()));
    if (digits.size() < 6 || digits.size() > 8)
        return {};
    return Color::Parse(fmt::format("#{}", digits.substr(0, digits.size() == 8 ? 8 : 6)));
}

}
