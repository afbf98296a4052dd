#pragma once

#include "base/Namespaces.h"

// Amounts as players read them: 1,234 or 12.34K.
namespace Game::PriceFormat {

// In full below 10,000.
std::string Format(int64_t value);

// In full with fewer than `maxDigit` digits, its sign counted as one.
std::string Format(int64_t value, int32_t maxDigit);

}
