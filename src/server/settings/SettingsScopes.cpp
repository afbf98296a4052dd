#include "server/settings/SettingsScopes.h"

#include "clients/board/SettingsScopes.h"
#include "clients/city/SettingsScopes.h"
#include "clients/profile/SettingsScopes.h"
#include "shared/Income.h"

namespace Game {

template <IsRecord Content>
static SettingsScope Of(std::string_view name, std::string_view localName, SettingsSource source = {})
{
    return {&recordType<Content>, name, localName, source};
}

const std::vector<SettingsGroup>& SettingsGroups()
{
    using namespace Shared::Profile;
    using enum SettingsService;
    using enum SettingsSource;

    static const std::vector<SettingsGroup> groups{
        {Board, FeatureType::None,
            {Of<Board::CommonScopeDto>("tarvo.board.common", "BoardCommonScope"),
                Of<Board::CommonSegmentScopeDto>("tarvo.board.common.segments", "BoardCommonSegmentScope"),
                Of<Board::EngineCellScopeDto>("tarvo.board.engine.cells", "EngineCellScope"),
                Of<Board::EngineStarScopeDto>("tarvo.board.engine.stars", "EngineStarScope"),
                Of<Board::EngineShieldScopeDto>("tarvo.board.engine.shields", "EngineShieldScope"),
                Of<Board::RuleCellScopeDto>("tarvo.board.rule.cells", "RuleCellScope"),
                Of<Board::RuleDiceScopeDto>("tarvo.board.rule.dices", "RuleDiceScope"),
                Of<Board::RuleShieldScopeDto>("tarvo.board.rule.shields", "RuleShieldScope"),
                Of<Board::EnginePredefinedScopeDto>(
                    "tarvo.board.engine.predefined", "EnginePredefinedScope")}},
        {Board, FeatureType::SpyHunt,
            {Of<Board::RuleSpyHuntScopeDto>("tarvo.board.rule.spyhunts", "RuleSpyHuntScope"),
                Of<Board::EngineSpyHuntScopeDto>("tarvo.board.engine.spyhunts", "EngineSpyHuntScope")}},
        {Board, FeatureType::MilestoneCheckPoints,
            {Of<Board::EngineEventPointsScopeDto>(
                 "tarvo.board.engine.event.points", "EngineEventPointsScope"),
                Of<Board::EngineBoosterScopeDto>("tarvo.board.engine.boosters", "EngineBoosterScope"),
                Of<Board::EngineEventPointsVisualScopeDto>(
                    "tarvo.board.engine.event.points.visual", "EngineEventPointsVisualScope")}},

        {City, FeatureType::None,
            {Of<City::CommonScopeDto>("tarvo.city.common", "CityCommonScope"),
                Of<City::CommonSegmentScopeDto>("tarvo.city.common.segments", "CityCommonSegmentScope"),
                Of<City::CityDistrictScopeDto>("tarvo.city.districts", "CityDistrictScope"),
                Of<City::CityUpgradeScopeDto>("tarvo.city.upgrades", "CityUpgradeScope"),
                Of<City::CityVisualScopeDto>("tarvo.city.visuals", "CityVisualScope"),
                Of<SharedIncomeScopeDto>("tarvo.shared.incomes", "SharedIncomeScope")}},

        {Profile, FeatureType::None,
            {Of<CommonScopeDto>("tarvo.profile.common", "ProfileCommonScope"),
                Of<CommonSegmentScopeDto>("tarvo.profile.common.segments", "ProfileCommonSegmentScope"),
                Of<ExperienceScopeDto>("tarvo.profile.experience", "ExperienceScope"),
                Of<CardChancesScopeDto>("tarvo.profile.cards.chances", "CardChancesScope"),
                Of<CardCollectionScopeDto>("tarvo.profile.cards.collections", "CardCollectionScope"),
                Of<CardCollectionSegmentScopeDto>(
                    "tarvo.profile.cards.collections.segments", "CardCollectionSegmentScope"),
                Of<CardPackScopeDto>("tarvo.profile.cards.packs", "CardPackScope"),
                Of<CardRepeatsSafeScopeDto>("tarvo.profile.cards.repeats", "CardRepeatsSafeScope"),
                Of<CardSetsScopeDto>("tarvo.profile.cards.sets", "CardSetsScope"),
                Of<GiftScopeDto>("tarvo.profile.gifts", "GiftScope"),
                Of<ChestScopeDto>("tarvo.profile.chests", "ChestScope"),
                Of<ChallengeEventScopeDto>("tarvo.profile.challenges.events", "ChallengeEventScope"),
                Of<ThimbleEventScopeDto>("tarvo.profile.thimbles.events", "ThimbleEventScope", AlwaysAsked),
                Of<EventContainerScopeDto>(
                    "tarvo.profile.event.containers", "EventContainerScope", AlwaysAsked),
                Of<EventResourceScopeDto>(
                    "tarvo.profile.event.resources", "EventResourceScope", AlwaysAsked)}},
        {Profile, FeatureType::None,
            {Of<DailyMissionScopeDto>("tarvo.profile.daily.missions", "DailyMissionScope"),
                Of<DailyMissionPoolScopeDto>("tarvo.profile.daily.missions.pools", "DailyMissionPoolScope"),
                Of<DailyMissionSetScopeDto>("tarvo.profile.daily.missions.sets", "DailyMissionSetScope"),
                Of<WeeklyMissionScopeDto>("tarvo.profile.weekly.missions", "WeeklyMissionScope")}},
        {Profile, FeatureType::Calendar,
            {Of<CalendarDayScopeDto>("tarvo.profile.calendar.days", "CalendarDayScope"),
                Of<CalendarTargetScopeDto>("tarvo.profile.calendar.targets", "CalendarTargetScope"),
                Of<CalendarRuleScopeDto>("tarvo.profile.calendar.rules", "CalendarRuleScope")}},
        {Profile, FeatureType::MilestoneCheckPoints,
            {Of<MilestoneCheckPointSegmentScopeDto>(
                "tarvo.profile.milestone.checkpoints.segments", "MilestoneCheckPointSegmentScope")}},
        {Profile, FeatureType::Boosters,
            {Of<BoosterDefinitionScopeDto>("tarvo.profile.boosters", "BoosterDefinitionScope"),
                Of<BoosterEventScopeDto>("tarvo.profile.boosters.events", "BoosterEventScope")}},
        {Profile, FeatureType::Referrals,
            {Of<ReferralCheckPointScopeDto>("tarvo.profile.referral.checkpoints", "ReferralCheckPointScope"),
                Of<ReferralEngagementScopeDto>(
                    "tarvo.profile.referral.engagements", "ReferralEngagementScope", Online)}},
    };
    return groups;
}

}
