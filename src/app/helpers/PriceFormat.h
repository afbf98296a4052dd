#pragma once

#include "base/Namespaces.h"

// Amounts as players read them: 1,234 or 12.34K. Where nothing else is said, what doesn't fit is cut off
// downwards.
namespace Game::PriceFormat {

// Writes amounts below 10,000 in full.
std::string Format(int64_t value);

// Writes amounts with fewer than `maxDigit` digits in full, the sign counted as one.
std::string Format(int64_t value, int32_t maxDigit);

// --- For screens with another limit; so far there are none

std::string FormatForFortune(int64_t value); // in full below 1,000
std::string FormatSixDigit(int64_t value);   // in full below a million, then rounded: 1,235,000 is 1.24M
std::string FormatForPoker(int64_t number);  // in full below a million, then cut off towards 0

// Writes any amount in full, with the signs of the player's country.
std::string FormatWhite(int64_t value);

// The number in front of the letter: how many units the value has. The first has two digits of the fraction,
// the second rounds them, and the third writes three digits in all.
std::string FormatDigitNumber(int64_t value, int64_t unit);
std::string FormatSixDigitNumber(int64_t value, int64_t unit);
std::string FormatShortDigitNumber(int64_t value, int64_t unit);

}
