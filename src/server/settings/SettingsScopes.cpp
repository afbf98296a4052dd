/*
 * Builds the one table that tells which parts of the settings the game fetches and from where.
 * Each entry ties a record type to the name its service knows, the name of its local files and a
 * source, and entries are bundled into groups with one service and one feature. The groups are
 * fetched in the order of the list, so a group's place is part of its meaning. A record type may
 * stand here only once, because `GameSettingsManager` keeps contents by the type's address, and
 * two scopes of one type would share a single place.
 */
#include "server/settings/SettingsScopes.h"

#include "clients/Scopes.h"
#include "clients/board/SettingsScopes.h"
#include "clients/city/SettingsScopes.h"
#include "clients/profile/SettingsScopes.h"
#include "shared/Income.h"

namespace Game {

// Stores the address of the record type's description, by which scopes are told apart elsewhere.
// Both names are views that own no text, so they must point to something that lasts as long as the
// table, as string literals do. Left out, `source` is the enumeration's zero value, `BuiltIn`,
// which relies on that one standing first.
template <IsRecord Content>
static SettingsScope Of(std::string_view name, std::string_view localName, SettingsSource source = {})
{
    return {&recordType<Content>, name, localName, source};
}

// Two kinds of names meet here. `Board` alone is the service, brought in by `using enum`, while
// `Board::` is the namespace, since variables and enumerators are passed over in front of `::`.
// Records without a prefix, such as `CommonScopeDto`, are those of the profile. All three services
// have a record of that name, so the local names carry a prefix to stay apart: `BoardCommonScope`,
// `CityCommonScope`, `ProfileCommonScope`.
const std::vector<SettingsGroup>& SettingsGroups()
{
    using namespace Shared::Profile;
    using enum SettingsService;
    using enum SettingsSource;

    // The service of a group decides who is asked, not the prefix of a scope's name:
    // `SharedIncomes` is named in `Profile::Scopes` but asked of the city. A feature that needs
    // two services has a group for each, as `MilestoneCheckPoints` has for board and profile. A
    // scope that relies on another belongs in the same group or a later one.
    static const std::vector<SettingsGroup> groups{
        {Board, FeatureType::None,
            {Of<Board::CommonScopeDto>(Board::Scopes::Common, "BoardCommonScope"),
                Of<Board::CommonSegmentScopeDto>(Board::Scopes::CommonSegments, "BoardCommonSegmentScope"),
                Of<Board::EngineCellScopeDto>(Board::Scopes::EngineCells, "EngineCellScope"),
                Of<Board::EngineStarScopeDto>(Board::Scopes::EngineStars, "EngineStarScope"),
                Of<Board::EngineShieldScopeDto>(Board::Scopes::EngineShields, "EngineShieldScope"),
                Of<Board::RuleCellScopeDto>(Board::Scopes::RuleCells, "RuleCellScope"),
                Of<Board::RuleDiceScopeDto>(Board::Scopes::RuleDices, "RuleDiceScope"),
                Of<Board::RuleShieldScopeDto>(Board::Scopes::RuleShields, "RuleShieldScope"),
                Of<Board::EnginePredefinedScopeDto>(
                    Board::Scopes::EnginePredefined, "EnginePredefinedScope")}},
        {Board, FeatureType::SpyHunt,
            {Of<Board::RuleSpyHuntScopeDto>(Board::Scopes::RuleSpyHunts, "RuleSpyHuntScope"),
                Of<Board::EngineSpyHuntScopeDto>(Board::Scopes::EngineSpyHunts, "EngineSpyHuntScope")}},
        {Board, FeatureType::MilestoneCheckPoints,
            {Of<Board::EngineEventPointsScopeDto>(Board::Scopes::EngineEventPoints, "EngineEventPointsScope"),
                Of<Board::EngineBoosterScopeDto>(Board::Scopes::EngineBoosters, "EngineBoosterScope"),
                Of<Board::EngineEventPointsVisualScopeDto>(
                    Board::Scopes::EngineEventPointsVisual, "EngineEventPointsVisualScope")}},

        {City, FeatureType::None,
            {Of<City::CommonScopeDto>(City::Scopes::Common, "CityCommonScope"),
                Of<City::CommonSegmentScopeDto>(City::Scopes::CommonSegments, "CityCommonSegmentScope"),
                Of<City::CityDistrictScopeDto>(City::Scopes::Districts, "CityDistrictScope"),
                Of<City::CityUpgradeScopeDto>(City::Scopes::Upgrades, "CityUpgradeScope"),
                Of<City::CityVisualScopeDto>(City::Scopes::Visuals, "CityVisualScope"),
                Of<SharedIncomeScopeDto>(Profile::Scopes::SharedIncomes, "SharedIncomeScope")}},

        {Profile, FeatureType::None,
            {Of<CommonScopeDto>(Profile::Scopes::Common, "ProfileCommonScope"),
                Of<CommonSegmentScopeDto>(Profile::Scopes::CommonSegments, "ProfileCommonSegmentScope"),
                Of<ExperienceScopeDto>(Profile::Scopes::Experience, "ExperienceScope"),
                Of<CardChancesScopeDto>(Profile::Scopes::CardChances, "CardChancesScope"),
                Of<CardCollectionScopeDto>(Profile::Scopes::CardCollections, "CardCollectionScope"),
                Of<CardCollectionSegmentScopeDto>(
                    Profile::Scopes::CardCollectionsSegments, "CardCollectionSegmentScope"),
                Of<CardPackScopeDto>(Profile::Scopes::CardPacks, "CardPackScope"),
                Of<CardRepeatsSafeScopeDto>(Profile::Scopes::CardRepeats, "CardRepeatsSafeScope"),
                Of<CardSetsScopeDto>(Profile::Scopes::CardSets, "CardSetsScope"),
                Of<GiftScopeDto>(Profile::Scopes::Gifts, "GiftScope"),
                Of<ChestScopeDto>(Profile::Scopes::Chests, "ChestScope"),
                Of<ChallengeEventScopeDto>(Profile::Scopes::ChallengesEvents, "ChallengeEventScope"),
                Of<ThimbleEventScopeDto>(Profile::Scopes::ThimblesEvents, "ThimbleEventScope", AlwaysAsked),
                Of<EventContainerScopeDto>(
                    Profile::Scopes::EventContainers, "EventContainerScope", AlwaysAsked),
                Of<EventResourceScopeDto>(
                    Profile::Scopes::EventResources, "EventResourceScope", AlwaysAsked)}},
        {Profile, FeatureType::None,
            {Of<DailyMissionScopeDto>(Profile::Scopes::DailyMissions, "DailyMissionScope"),
                Of<DailyMissionPoolScopeDto>(Profile::Scopes::DailyMissionsPools, "DailyMissionPoolScope"),
                Of<DailyMissionSetScopeDto>(Profile::Scopes::DailyMissionsSets, "DailyMissionSetScope"),
                Of<WeeklyMissionScopeDto>(Profile::Scopes::WeeklyMissions, "WeeklyMissionScope")}},
        {Profile, FeatureType::Calendar,
            {Of<CalendarDayScopeDto>(Profile::Scopes::CalendarDays, "CalendarDayScope"),
                Of<CalendarTargetScopeDto>(Profile::Scopes::CalendarTargets, "CalendarTargetScope"),
                Of<CalendarRuleScopeDto>(Profile::Scopes::CalendarRules, "CalendarRuleScope")}},
        {Profile, FeatureType::MilestoneCheckPoints,
            {Of<MilestoneCheckPointSegmentScopeDto>(
                Profile::Scopes::MilestoneCheckPointsSegments, "MilestoneCheckPointSegmentScope")}},
        {Profile, FeatureType::Boosters,
            {Of<BoosterDefinitionScopeDto>(Profile::Scopes::Boosters, "BoosterDefinitionScope"),
                Of<BoosterEventScopeDto>(Profile::Scopes::BoostersEvents, "BoosterEventScope")}},
        {Profile, FeatureType::Referrals,
            {Of<ReferralCheckPointScopeDto>(Profile::Scopes::ReferralCheckPoints, "ReferralCheckPointScope"),
                Of<ReferralEngagementScopeDto>(
                    Profile::Scopes::ReferralEngagements, "ReferralEngagementScope", Online)}},
    };
    return groups;
}

}
