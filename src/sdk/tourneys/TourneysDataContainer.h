#pragma once

#include "sdk/tourneys/TourneysRecords.h"

namespace ZandorraSDK {

// The entry about that tourney, or none.
template <class Entries> auto FindEntry(Entries& entries, const String& tourneyId)
{
    auto found = std::ranges::find(
        entries, tourneyId, [](const auto& entry) -> const String& { return entry.TourneyId; });
    return found == entries.end() ? nullptr : &*found;
}

// The entry about that tourney, which is added if there was none.
template <class Entry> Entry& EditEntry(List<Entry>& entries, const String& tourneyId)
{
    if (Entry* known = FindEntry(entries, tourneyId))
        return *known;
    Entry& added = entries.emplace_back();
    added.TourneyId = tourneyId;
    return added;
}

// What is known of the tourneys and of the player's part in them.
class TourneysDataContainer {
public:
    List<TourneysItem> Tourneys; // running and over
    List<TourneysUserInfo> UserInfos;
    List<TourneysClanInfo> ClanInfos;
    List<TourneysInfo> Infos;
    List<TourneysRewardState> RewardStates;

    const TourneysItem* FindTourney(const String& tourneyId) const;

    void PutTourney(TourneysItem tourney); // in place of what was known of it
    void RemoveTourney(const String& tourneyId);

    void SetPoints(const TourneysItem& tourney, const TourneysPointsSummary& sum);
    void SetClanState(const TourneysClanInfo& clan, TourneysClanState state);
    void LeaveClan(); // and with it its tourneys
};

}
