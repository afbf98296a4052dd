#pragma once

#include "shared/Random.h"

namespace Shared {

// Weights are summed in 32 bits. Some rules let a sum beyond that wrap, others refuse it.
enum class WeightSum { Wraps, MustFit };

template <class Entry> struct WeightedDraw {
    Entry* entry = nullptr; // none when no weight is above 0
    int32_t value = 0;      // what was drawn, for the log
};

// Chooses an entry with one draw over the sum of the weights. An entry with a weight below 1 is never chosen,
// but it still moves the shares of those behind it. `weightOf` is a function or a member.
template <class Entries, class WeightOf>
auto DrawByWeight(Random& random, Entries& entries, WeightOf weightOf, WeightSum kind = WeightSum::Wraps)
{
    int64_t sum = 0;
    for (auto& entry : entries) {
        sum += std::invoke(weightOf, entry);
        if (kind == WeightSum::MustFit && sum != static_cast<int32_t>(sum))
            throw std::overflow_error("the sum of all weights is too large");
    }

    WeightedDraw<std::remove_reference_t<decltype(*entries.begin())>> draw;
    draw.value = random.Next(0, static_cast<int32_t>(sum));
    int32_t start = 0;
    for (auto& entry : entries) {
        int32_t weight = std::invoke(weightOf, entry);
        if (weight > 0 && start <= draw.value && draw.value < start + weight) {
            draw.entry = &entry;
            break;
        }
        start += weight;
    }
    return draw;
}

}
