/*
 * Finds the settings of a tourney in the scopes read from the service and puts together what
 * counts for one player. Find picks the tourney's own entry by type and key; GetTerms starts from
 * it and follows its reward keys into the other scopes. GetTerms answers copies, while Find points
 * into the stored entries.
 */
#include "sdk/tourneys/TourneysSettings.h"

#include "base/Find.h"
#include "base/Text.h"

namespace ZandorraSDK {

std::string ScopeName(TourneyOpponentType opponents, std::string_view name)
{
    return fmt::format("gs.{}.{}", ToLower(NameOf(opponents)), name);
}

// Answers an empty entry where there is none.
template <class T>
static T FindByKey(const TourneysModuleSettings::Entries<T>& entries, const TourneysItem& tourney,
    std::string_view scope, const String& key)
{
    for (const T& entry : entries.Get(ScopeName(tourney.OpponentType, scope))) {
        if (entry.Key == key)
            return entry;
    }
    return {};
}

const TourneysSettings* TourneysModuleSettings::Find(const TourneysItem& tourney) const
{
    constexpr const char* scopes[] = {"ladder.v2", "grid", "league.basic"}; // by type
    // The type's number is the index, so scopes must keep the order of TourneyType. The check
    // keeps numbers unknown to the enum out of the array.
    const auto* entries = IsMember(tourney.Type)
                              ? Tourneys.Find(ScopeName(tourney.OpponentType, scopes[size_t(tourney.Type)]))
                              : nullptr;
    if (!entries)
        return nullptr;
    return FindBy(*entries, &TourneysSettings::Key, tourney.Key);
}

std::optional<TourneysTerms> TourneysModuleSettings::GetTerms(
    const TourneysItem& tourney, const String& segmentKey, const TourneysRewardState& state) const
{
    const TourneysSettings* settings = Find(tourney);
    if (!settings)
        return {};
    TourneysTerms terms{.Custom = settings->Custom, .Rules = *settings->Rules};

    if (tourney.Type == TourneyType::League) {
        auto rewards = FindByKey(LeagueRewards, tourney, "tourney.reward.league.basic", segmentKey);
        bool isForClans = tourney.OpponentType == TourneyOpponentType::CVC;
        terms.ContributionType = rewards.CheckPointsSettings->ContributionType;
        // Leagues have no separate targets: the reward's Id, which is the league's number, becomes
        // the step's points.
        for (const auto& step : isForClans ? rewards.CheckPointsSettings->CheckPoints : rewards.CheckPoints)
            terms.Steps.push_back({step.Id, step.Items, step.Criteria.MinMembers});
        terms.PositionRewards = rewards.PositionRewards.Get(fmt::format("{}", state.League));
        std::ranges::stable_sort(terms.Rules.Leagues, {}, &TourneysLeague::Index);
        return terms;
    }

    // Only the three keys are copied. A segment replaces just those it fills in: with nothing but
    // a PositionRewardKey it keeps the tourney's steps.
    TourneysRewardKeys keys = *settings;
    if (auto* segment = FindBy(settings->Segments, &TourneysSegment::SegmentKey, segmentKey)) {
        for (auto key : {&TourneysRewardKeys::CheckPointTargetKey, &TourneysRewardKeys::CheckPointRewardKey,
                 &TourneysRewardKeys::PositionRewardKey}) {
            if (const String& own = (*segment).*key; !own.empty())
                keys.*key = own;
        }
        // Of the segment's rules only the action points count; the rest stay the tourney's.
        if (!segment->Rules->ActionPoints.IsNull())
            terms.Rules.ActionPoints = segment->Rules->ActionPoints;
    }
    auto targets =
        FindByKey(CheckPointTargets, tourney, "ladder.checkpoint.target.v2", keys.CheckPointTargetKey);
    auto rewards =
        FindByKey(CheckPointRewards, tourney, "ladder.checkpoint.reward.v2", keys.CheckPointRewardKey);
    terms.ContributionType = targets.ContributionType;
    // Targets decide which steps there are. With targets 1 and 2 at 100 and 500 points and a
    // reward for 2 alone, the step at 100 has no items. A reward without a target is dropped.
    for (const TourneysCheckPointTarget& target : targets.CheckPointTargets) {
        auto* reward = FindBy(rewards.CheckpointRewards, &TourneysCheckPointReward::Id, target.Id);
        terms.Steps.push_back(
            {target.Points, reward ? reward->Items : List<Json>(), target.Criteria.MinMembers});
    }
    terms.PositionRewards =
        FindByKey(PositionRewards, tourney, "ladder.position.reward.v2", keys.PositionRewardKey)
            .PositionRewards;
    return terms;
}

}
