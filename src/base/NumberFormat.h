#pragma once

#include "base/Namespaces.h"

namespace Base {

// The signs that differ from country to country.
struct NumberSigns {
    std::string group = ",";
    std::string point = ".";
};

// The shortest digits that read back as the same number, never with an exponent.
std::string NumberText(float number);
std::string NumberText(double number);

// Writes a decimal number by one of these patterns; halves are rounded away from zero:
//   N2  1,234.50    F2  1234.50    D4  0012       a digit count left out is 2, with D 1
//   0.00    #,##0    #.##    x0%                  0 is always written, # only when needed
// What is no number, or a pattern without a digit in it, leaves the text as it is.
std::string FormatDecimal(std::string_view number, std::string_view pattern, const NumberSigns& signs = {});

template <class Number>
    requires std::is_arithmetic_v<Number>
std::string FormatNumber(Number number, std::string_view pattern, const NumberSigns& signs = {})
{
    if constexpr (std::is_integral_v<Number>)
        return FormatDecimal(std::to_string(number), pattern, signs);
    else
        return FormatDecimal(NumberText(number), pattern, signs);
}

}
