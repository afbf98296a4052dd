#pragma once

#include "shared/Protocol.h"

namespace Shared {

// Whether every character is a letter, a digit, one of the symbols or within one of the ranges. Those count
// in UTF-16, where a character may take two units.
bool ContainsKnownSymbols(std::string_view text, std::string_view allowedSymbols,
    const List<ValueRange<uint16_t>>& unicodeRanges = {});

}
