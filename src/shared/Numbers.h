#pragma once

#include "base/Namespaces.h"

#include <limits>

namespace Shared {

// Cuts the fraction off. What the integer cannot hold becomes its nearest end, what is no number 0.
template <class Integer> Integer Truncate(double value)
{
    constexpr double end = -static_cast<double>(std::numeric_limits<Integer>::min());
    if (value >= end)
        return std::numeric_limits<Integer>::max();
    if (value <= -end)
        return std::numeric_limits<Integer>::min();
    return value == value ? static_cast<Integer>(value) : 0;
}

}
