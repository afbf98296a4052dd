/*
 * Keeps the lists of tourneys and of the entries about them in step. Tourneys are found by `Id`,
 * the entries in the other lists by `TourneyId`; EditEntry adds an entry when there is none,
 * whereas FindEntry leaves the lists alone.
 */
#include "sdk/tourneys/TourneysDataContainer.h"

#include "base/Find.h"

namespace ZandorraSDK {

template <class Entry> static void DropEntry(List<Entry>& entries, const String& tourneyId)
{
    entries.RemoveWhere([&](const Entry& entry) { return entry.TourneyId == tourneyId; });
}

const TourneysItem* TourneysDataContainer::FindTourney(const String& tourneyId) const
{
    return FindBy(Tourneys, &TourneysItem::Id, tourneyId);
}

// `tourney` comes by value, so it survives the removal even if it was copied from this very list.
// It ends up last, whatever place it had before.
void TourneysDataContainer::PutTourney(TourneysItem tourney)
{
    Tourneys.RemoveWhere([&](const TourneysItem& known) { return known.Id == tourney.Id; });
    Tourneys.push_back(std::move(tourney));
}

void TourneysDataContainer::RemoveTourney(const String& tourneyId)
{
    Tourneys.RemoveWhere([&](const TourneysItem& known) { return known.Id == tourneyId; });
    DropEntry(UserInfos, tourneyId);
    DropEntry(ClanInfos, tourneyId);
    DropEntry(Infos, tourneyId);
}

// A sum that came late changes nothing.
void TourneysDataContainer::SetPoints(const TourneysItem& tourney, const TourneysPointsSummary& sum)
{
    TourneysRewardState& state = EditEntry(RewardStates, tourney.Id);
    bool isForClans = tourney.OpponentType == TourneyOpponentType::CVC;
    // The maximum tells old sums from new: with 300 known, a sum of 250 is skipped, but another
    // 300 is taken, because the current points may have changed under the same maximum.
    if (isForClans && sum.ClanMaxTotalPoints >= state.MaxClanPoints) {
        state.ClanPoints = sum.ClanTotalPoints;
        state.MaxClanPoints = sum.ClanMaxTotalPoints;
        state.UserPoints = sum.UserTotalPoints;
    }
    if (!isForClans && sum.MaxPoints >= state.MaxUserPoints) {
        state.MaxUserPoints = sum.MaxPoints;
        state.UserPoints = sum.TotalPoints;
    }
}

void TourneysDataContainer::SetClanState(const TourneysClanInfo& clan, TourneysClanState state)
{
    TourneysClanInfo& known = EditEntry(ClanInfos, clan.TourneyId);
    known.ClanState = state;
    // The segment chosen first is kept; `clan` fills it in only while it is empty.
    if (known.SegmentKey.empty())
        known.SegmentKey = clan.SegmentKey;
}

void TourneysDataContainer::LeaveClan()
{
    ClanInfos.clear();
    for (const TourneysItem& tourney : Tourneys) {
        if (tourney.OpponentType != TourneyOpponentType::CVC)
            continue;
        if (TourneysUserInfo* user = FindEntry(UserInfos, tourney.Id))
            user->UserState = TourneysUserState::Suspended;
        DropEntry(Infos, tourney.Id);
        DropEntry(RewardStates, tourney.Id);
    }
}

}
