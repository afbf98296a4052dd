#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

// A coefficient for each purchase, by the player's average purchase in dollars and by days.
template <class T> struct RecencyMatrix : Record {
    List<int32_t> daySegments; // where each column but the last one ends
    List<float> avgSegments;   // where each row but the last one ends
    List<List<T>> coef;

    FIELDS(Record, FIELD(daySegments, "ds"), FIELD(avgSegments, "as"), FIELD(coef, "c"))

    bool IsValid() const
    {
        auto isWhole = [&](const List<T>& row) { return row.size() == daySegments.size() + 1; };
        return !daySegments.IsNull() && !avgSegments.IsNull() && coef.size() == avgSegments.size() + 1 &&
               std::ranges::all_of(coef, isWhole);
    }

    T GetCoefficient(float average, int32_t days) const
    {
        auto row = std::ranges::find_if(avgSegments, [&](float end) { return average < end; });
        auto column = std::ranges::find_if(daySegments, [&](int32_t end) { return days <= end; });
        return coef[row - avgSegments.begin()][column - daySegments.begin()];
    }
};

}
