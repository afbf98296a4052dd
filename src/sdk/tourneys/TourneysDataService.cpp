/*
 * Answers what the player may do and gain in a tourney, without changing what is stored. The
 * entries come from `_data`, the rules from `_terms`, the time from `_clock`. GetTargetSegmentKey
 * settles the segment, GetTerms turns it into the terms, and the checks of points and rewards
 * build on those terms together with the reward state, either of which may be missing. A refusal
 * therefore names the first thing that was lacking, in the order of the checks.
 */
#include "sdk/tourneys/TourneysDataService.h"

#include "sdk/gameservices/GameSegmentationService.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

int64_t TourneysDataService::Now() const
{
    return _clock->GetTime().dateTime.ToUnixMilliseconds();
}

bool TourneysDataService::CanPrejoin(const TourneysItem& tourney) const
{
    const TourneysUserInfo* user = FindEntry(_data.UserInfos, tourney.Id);
    return GetState(tourney) == TourneyState::Upcoming &&
           !(user && user->UserState == TourneysUserState::PreJoin);
}

std::optional<TourneysTerms> TourneysDataService::GetTerms(const TourneysItem& tourney) const
{
    const TourneysRewardState* state = FindRewardState(tourney.Id);
    // Without a reward state a default one stands in, so the terms can be told before any points
    // are made.
    return _terms.GetTerms(tourney, GetTargetSegmentKey(tourney), state ? *state : TourneysRewardState());
}

TimeSpan TourneysDataService::GetTimeLeft(const TourneysItem& tourney) const
{
    int64_t end = tourney.EndOf(GetState(tourney));
    // An end of 0 means there is none, and a past one gives 0 rather than a negative time: an end
    // of 5000 at 7000 ms leaves 0.
    return TimeSpan::FromMilliseconds(double(end ? std::max<int64_t>(end - Now(), 0) : 0));
}

const TourneysItem* TourneysDataService::GetTargetTourney(const String& rootKey, TourneyState state,
    TourneyType type, TourneyOpponentType opponents, std::vector<Segment>* segments) const
{
    auto isWanted = [&](const TourneysItem& tourney) {
        return tourney.RootKey == rootKey && tourney.Type == type && tourney.OpponentType == opponents &&
               GetState(tourney) == state;
    };
    for (const TourneysClanInfo& clan : _data.ClanInfos) { // what the clan has chosen counts for its members
        const TourneysItem* tourney = FindTourney(clan.TourneyId);
        // The filters are not asked here, so a member gets the clan's tourney even if the filters
        // would choose another.
        if (tourney && isWanted(*tourney))
            return tourney;
    }
    for (const TourneysItem& tourney : _data.Tourneys) {
        // The settings are looked up only for a tourney that fits, and the first whose filters
        // pass wins, so the order of the list matters.
        const TourneysSettings* settings = isWanted(tourney) ? _terms.Find(tourney) : nullptr;
        if (settings && _segmentation->CheckFilters(settings->Filters, segments))
            return &tourney;
    }
    return nullptr;
}

// A segment is chosen once: from then on the player's entry counts, whatever the filters say.
String TourneysDataService::GetTargetSegmentKey(
    const TourneysItem& tourney, std::vector<Segment>* segments) const
{
    if (const TourneysUserInfo* user = FindEntry(_data.UserInfos, tourney.Id))
        return user->SegmentKey;
    if (const TourneysClanInfo* clan = FindEntry(_data.ClanInfos, tourney.Id))
        return clan->SegmentKey;
    if (const TourneysSettings* settings = _terms.Find(tourney)) {
        for (const TourneysSegment& segment : settings->Segments) {
            if (_segmentation->CheckFilters(segment.Filters, segments))
                return segment.SegmentKey;
        }
    }
    return {};
}

bool TourneysDataService::CanJoin(const TourneysItem& tourney) const
{
    const TourneysUserInfo* user = FindEntry(_data.UserInfos, tourney.Id);
    return GetState(tourney) == TourneyState::Active && !(user && user->HasJoined());
}

std::optional<TourneysLeague> TourneysDataService::FindLeague(
    const TourneysItem& tourney, int32_t offset) const
{
    const TourneysRewardState* state = FindRewardState(tourney.Id);
    auto terms = GetTerms(tourney);
    // Counted in 64 bits, so that the offset can't overflow. League 2 with offset 1 asks for place
    // 3, which three leagues don't have; -1 stands for a missing state and fails the same test.
    int64_t place = state ? int64_t(state->League) + offset : -1;
    if (!terms || place < 0 || place >= terms->Rules.Leagues.Count())
        return {};
    return terms->Rules.Leagues[size_t(place)];
}

// --- Points and rewards

int64_t TourneysDataService::GetPoints(const TourneysItem& tourney, const TourneysTerms& terms) const
{
    const TourneysRewardState* state = FindRewardState(tourney.Id);
    if (!state)
        return 0;
    if (tourney.OpponentType == TourneyOpponentType::PVP)
        return state->MaxUserPoints;
    // Outside PVP the terms decide whose points count. The player's own are the current ones here,
    // those of the clan the highest.
    return terms.ContributionType == TourneysContributionType::Clan ? state->MaxClanPoints
                                                                    : state->UserPoints;
}

bool TourneysDataService::IsThresholdReached(const TourneysItem& tourney, const TourneysTerms& terms) const
{
    const TourneysRewardState* state = FindRewardState(tourney.Id);
    bool isForClans = tourney.OpponentType == TourneyOpponentType::CVC;
    // Reaching the minimum exactly is enough. For clans the clan's maximum counts here whatever
    // ContributionType says, unlike in GetPoints.
    return state &&
           (isForClans ? state->MaxClanPoints : state->MaxUserPoints) >= terms.Rules.MinPointsThreshold;
}

List<int32_t> TourneysDataService::GetDueCheckPoints(const TourneysItem& tourney) const
{
    auto due = List<int32_t>::Empty();
    auto terms = GetTerms(tourney);
    if (!terms || !IsThresholdReached(tourney, *terms))
        return due;
    // Can't be null, since IsThresholdReached is false without a reward state.
    const auto& taken = FindRewardState(tourney.Id)->CheckPointsRewardsTaken;
    for (size_t i = 0; i < terms->Steps.size(); ++i) {
        int64_t points = terms->Steps[i].Points;
        // The answer holds indexes of steps, whereas `taken` holds their points: with steps at
        // 100, 200 and 500, 250 points and 100 taken, the answer is {1}.
        if (points <= GetPoints(tourney, *terms) && !taken.Contains(points))
            due.push_back(int32_t(i));
    }
    return due;
}

TourneysRewardStatus TourneysDataService::CanTakeMinPointsThreshold(const String& tourneyId) const
{
    using enum TourneysRewardStatus;
    const TourneysItem* tourney = FindTourney(tourneyId);
    if (!tourney)
        return TourneyNotFound;
    auto terms = GetTerms(*tourney);
    if (!terms)
        return TourneySettingsNotFound;
    if (!FindRewardState(tourneyId))
        return RewardStateNotFound;
    return IsThresholdReached(*tourney, *terms) ? CanBeTaken : NotEnoughPoints;
}

TourneysRewardStatus TourneysDataService::CanTakePositionReward(const String& tourneyId, int64_t place) const
{
    using enum TourneysRewardStatus;
    const TourneysItem* tourney = FindTourney(tourneyId);
    if (!tourney)
        return TourneyNotFound;
    TourneyState stage = GetState(*tourney);
    if (stage != TourneyState::Finished && stage != TourneyState::Ended)
        return NotAllowedDueToState;
    auto terms = GetTerms(*tourney);
    if (!terms || terms->PositionRewards.empty())
        return RewardSettingsNotFound;
    auto isFor = [=](const TourneysPositionReward& reward) {
        // Both ends belong to the range: From 1 to 3 fits the places 1, 2 and 3.
        return reward.From <= place && place <= reward.To;
    };
    if (std::ranges::none_of(terms->PositionRewards, isFor))
        return RewardNotFound;
    const TourneysRewardState* state = FindRewardState(tourneyId);
    // The place alone isn't enough: the minimum of points must be reached as well, which is asked
    // last.
    return !state || state->IsPositionRewardTaken ? AlreadyTaken : CanTakeMinPointsThreshold(tourneyId);
}

TourneysDataService::Answer<TourneysCheckpointsResult> TourneysDataService::ListCheckPoints(
    const String& tourneyId) const
{
    using enum TourneysRewardStatus;
    const TourneysItem* tourney = FindTourney(tourneyId);
    if (!tourney || !IsPlayed(*tourney))
        return {Refused(TourneysError::TournamentNotFound)};
    if (GetState(*tourney) == TourneyState::Upcoming || GetState(*tourney) == TourneyState::Expired)
        return {Refused(TourneysError::NotAllowedDueToStage)};
    const TourneysRewardState* state = FindRewardState(tourneyId);
    if (!state)
        return {Refused(TourneysError::RewardNotFound)};
    bool isLeague = tourney->Type == TourneyType::League;
    auto terms = GetTerms(*tourney);
    // Missing terms count as not reached. In a league or PVP that is refused as NotEnoughPoints
    // before the missing settings are noticed; another contest of clans goes on and gets its steps
    // listed.
    bool isReached = terms && IsThresholdReached(*tourney, *terms);
    if (!isReached && (isLeague || tourney->OpponentType == TourneyOpponentType::PVP))
        return {Refused(TourneysError::NotEnoughPoints)};
    if (isLeague && GetTargetSegmentKey(*tourney).empty())
        return {Refused(TourneysError::SegmentKeyNotFound)};
    if (!terms || terms->Steps.empty()) {
        return {Refused(isLeague ? TourneysError::RewardSettingsNotFound
                                 : TourneysError::TournamentCheckPointTargetSettingsNotFound)};
    }

    TourneysCheckpointsResult result;
    for (const TourneysStep& step : terms->Steps) {
        bool isTaken = state->CheckPointsRewardsTaken.Contains(step.Points);
        bool hasPoints = isReached && GetPoints(*tourney, *terms) >= step.Points;
        // Below the threshold every step is NotEnoughPoints, even one that was taken. Otherwise a
        // taken step is told as such before the points are compared.
        result.CheckpointsResult.push_back({.Points = step.Points,
            .Status = isReached && isTaken ? AlreadyTaken
                      : hasPoints          ? CanBeTaken
                                           : NotEnoughPoints});
    }
    return {{.Success = true}, result};
}

}
