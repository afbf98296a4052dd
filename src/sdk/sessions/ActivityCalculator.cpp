/*
 * Folds sessions of all dates onto a single day, counts how many touch each slice of it, and turns
 * the slices above a threshold into intervals. The two functions share no state: the counters from
 * the first are the input of the second.
 */
#include "sdk/sessions/ActivityCalculator.h"

#include <numeric>

namespace ZandorraSDK {

static constexpr int32_t secondsInADay = 86400;

std::vector<int32_t> GetActivityCounters(std::span<const SessionRecord> records, int32_t intervalsCount)
{
    std::vector<int32_t> counters(intervalsCount);
    // An exact division keeps the slice index in range: 96 slices are 900 seconds long, and second
    // 86399 falls into slice 95.
    int32_t length = secondsInADay / intervalsCount;
    for (const SessionRecord& record : records) {
        int32_t second = (record.start % secondsInADay + secondsInADay) % secondsInADay;
        int32_t slice = second / length;
        ++counters[slice];
        // With slices of 900, a start at second 800 and a duration of 1100 give 1000 beyond the
        // first slice, so two more are counted.
        int64_t beyond = int64_t(second % length) + record.duration - length;
        int64_t more = beyond > 0 ? beyond / length + 1 : 0; // an end on the edge touches the next slice too
        for (; more > 0; --more) {
            slice = (slice + 1) % intervalsCount;
            ++counters[slice];
        }
    }
    return counters;
}

std::vector<TimeInterval> GetActivityIntervals(std::span<const int32_t> counters, float criteria)
{
    float threshold = float(std::accumulate(counters.begin(), counters.end(), 0)) * criteria;
    std::vector<TimeInterval> intervals;
    bool isOpen = false;
    for (size_t slice = 0; slice < counters.size(); ++slice) {
        int32_t second = int32_t(secondsInADay * slice / counters.size());
        bool isActive = float(counters[slice]) > threshold;
        // The end is provisional and stays if the activity lasts through the final slice. Activity
        // across midnight therefore gives two intervals.
        if (isActive && !isOpen)
            intervals.push_back({second, secondsInADay - 1});
        if (!isActive && isOpen)
            intervals.back().end = second;
        isOpen = isActive;
    }
    return intervals;
}

}
