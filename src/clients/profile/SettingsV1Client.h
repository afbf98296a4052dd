/*
 * Offers one call for each settings scope that the client can fetch, and ties the scope's name to
 * the record its contents are read into. `ProfileApiV1` holds it as `Settings`, next to the
 * clients that call paths.
 */
#pragma once

#include "clients/SettingsClient.h"
#include "clients/profile/SettingsScopes.h"

namespace Shared::Profile {

/* A member's name follows the text of the scope, not the name of the constant:
   "tarvo.profile.cards.sets" becomes `TarvoProfileCardsSetsAsync`, though the constant is
   `CardSets`. The compiler can't check that a record fits its scope, because all the constants
   have the same type. A wrong pair would still build, so a new line needs its record, name and
   constant compared by hand. */
struct SettingsV1Client : SettingsClient {
    using SettingsClient::SettingsClient;

    /* The contents are `CommonScopeDto` itself, without a wrapper from `SettingsScopes.h`. */
    GetSettings<CommonScopeDto> TarvoProfileCommonAsync{this, Scopes::Common};
    GetSettings<CommonSegmentScopeDto> TarvoProfileCommonSegmentsAsync{this, Scopes::CommonSegments};
    GetSettings<ExperienceScopeDto> TarvoProfileExperienceAsync{this, Scopes::Experience};
    GetSettings<CardCollectionSegmentScopeDto> TarvoProfileCardsCollectionsSegmentsAsync{
        this, Scopes::CardCollectionsSegments};
    GetSettings<CardCollectionScopeDto> TarvoProfileCardsCollectionsAsync{this, Scopes::CardCollections};
    GetSettings<CardPackScopeDto> TarvoProfileCardsPacksAsync{this, Scopes::CardPacks};
    GetSettings<CardSetsScopeDto> TarvoProfileCardsSetsAsync{this, Scopes::CardSets};
    GetSettings<CardChancesScopeDto> TarvoProfileCardsChancesAsync{this, Scopes::CardChances};
    /* The record says `RepeatsSafe` where the scope says only repeats. The two belong together all
       the same. */
    GetSettings<CardRepeatsSafeScopeDto> TarvoProfileCardsRepeatsAsync{this, Scopes::CardRepeats};
    GetSettings<DailyMissionScopeDto> TarvoProfileDailyMissionsAsync{this, Scopes::DailyMissions};
    GetSettings<DailyMissionSetScopeDto> TarvoProfileDailyMissionsSetsAsync{this, Scopes::DailyMissionsSets};
    GetSettings<DailyMissionPoolScopeDto> TarvoProfileDailyMissionsPoolsAsync{
        this, Scopes::DailyMissionsPools};
    GetSettings<WeeklyMissionScopeDto> TarvoProfileWeeklyMissionsAsync{this, Scopes::WeeklyMissions};
    GetSettings<CalendarDayScopeDto> TarvoProfileCalendarDaysAsync{this, Scopes::CalendarDays};
    GetSettings<CalendarRuleScopeDto> TarvoProfileCalendarRulesAsync{this, Scopes::CalendarRules};
    GetSettings<CalendarTargetScopeDto> TarvoProfileCalendarTargetsAsync{this, Scopes::CalendarTargets};
    GetSettings<MilestoneCheckPointSegmentScopeDto> TarvoProfileMilestoneCheckpointsSegmentsAsync{
        this, Scopes::MilestoneCheckPointsSegments};
    GetSettings<SkinScopeDto> TarvoProfileSkinsAsync{this, Scopes::Skins};
    GetSettings<SkinRewardScopeDto> TarvoProfileSkinsRewardsAsync{this, Scopes::SkinsRewards};
    GetSettings<GiftScopeDto> TarvoProfileGiftsAsync{this, Scopes::Gifts};
    /* This scope and the referral check points after it have elements of the same type, so
       exchanged constants would be especially hard to notice. */
    GetSettings<ReferralEngagementScopeDto> TarvoProfileReferralEngagementsAsync{
        this, Scopes::ReferralEngagements};
    GetSettings<ReferralCheckPointScopeDto> TarvoProfileReferralCheckpointsAsync{
        this, Scopes::ReferralCheckPoints};
    GetSettings<BoosterDefinitionScopeDto> TarvoProfileBoostersAsync{this, Scopes::Boosters};
    GetSettings<BoosterEventScopeDto> TarvoProfileBoostersEventsAsync{this, Scopes::BoostersEvents};
    GetSettings<ChallengeEventScopeDto> TarvoProfileChallengesEventsAsync{this, Scopes::ChallengesEvents};
    GetSettings<ThimbleEventScopeDto> TarvoProfileThimblesEventsAsync{this, Scopes::ThimblesEvents};
    GetSettings<ChestScopeDto> TarvoProfileChestsAsync{this, Scopes::Chests};
    GetSettings<EventContainerScopeDto> TarvoProfileEventContainersAsync{this, Scopes::EventContainers};
    GetSettings<EventResourceScopeDto> TarvoProfileEventResourcesAsync{this, Scopes::EventResources};
};

}
