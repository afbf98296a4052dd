#pragma once

#include "base/Namespaces.h"

namespace ZandorraSDK {

// One stay in the game, as it lies in the file.
struct SessionRecord {
    int32_t start;    // in seconds since 1970
    int32_t duration; // in seconds
};

// A part of the day, in seconds of the day, UTC.
struct TimeInterval {
    int32_t start;
    int32_t end;

    bool operator==(const TimeInterval&) const = default;
};

// How many sessions touch each of so many slices of the day, whose number must divide its seconds.
std::vector<int32_t> GetActivityCounters(std::span<const SessionRecord> records, int32_t intervalsCount);

// The intervals in which the counters are above this share of their sum.
std::vector<TimeInterval> GetActivityIntervals(std::span<const int32_t> counters, float criteria);

}
