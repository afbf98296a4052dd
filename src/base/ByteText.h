#pragma once

#include "base/ByteView.h"

namespace Base {

std::string ToBase64(ByteView bytes);

// Takes the standard alphabet with its padding; white space is skipped.
std::optional<std::vector<uint8_t>> FromBase64(std::string_view text);

// Two lower-case digits for each byte.
std::string ToHex(ByteView bytes);

// Takes digits of both cases.
std::optional<std::vector<uint8_t>> FromHex(std::string_view text);

}
