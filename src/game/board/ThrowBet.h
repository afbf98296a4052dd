#pragma once

#include "base/Namespaces.h"

#include <algorithm>

namespace Game {

// How many dice a throw has cost, and so how many times it pays.
struct ThrowBet {
    int32_t Factor = 1;
    bool IsHighest = false; // of those within reach

    bool Multiplies() const { return Factor > 1; }
    int64_t Before(int64_t sum) const { return sum / std::max(1, Factor); } // what it was without the bet
};

}
