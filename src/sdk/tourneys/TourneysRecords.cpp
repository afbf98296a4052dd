/*
 * Works out from a tourney's start times which state it is in at a moment, and adds up earned
 * points.
 */
#include "sdk/tourneys/TourneysRecords.h"

namespace ZandorraSDK {

// When each state begins.
static std::array<int64_t, 5> StartsOf(const TourneysItem& tourney)
{
    return {0, tourney.ActiveStartsAt, tourney.FinishStartsAt, tourney.EndedStartsAt, tourney.ExpiresAt};
}

TourneyState TourneysItem::StateAt(int64_t time) const
{
    auto starts = StartsOf(*this);
    // Searches from the latest state down, so a time equal to a start already belongs to that
    // state.
    size_t state = starts.size() - 1;
    while (state > 0 && time < starts[state])
        --state;
    return TourneyState(state);
}

int64_t TourneysItem::EndOf(TourneyState state) const
{
    return state == TourneyState::Expired ? 0 : StartsOf(*this)[size_t(state) + 1];
}

int64_t TourneysSupplyPoints::Sum() const
{
    int64_t sum = 0;
    for (const auto& [action, points] : Points)
        sum += points.Value;
    return sum;
}

}
