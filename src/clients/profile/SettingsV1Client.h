#pragma once

#include "clients/SettingsClient.h"
#include "clients/profile/SettingsScopes.h"

namespace Shared::Profile {

struct SettingsV1Client : SettingsClient {
    using SettingsClient::SettingsClient;

    GetSettings<CommonScopeDto> TarvoProfileCommonAsync{this, "tarvo.profile.common"};
    GetSettings<CommonSegmentScopeDto> TarvoProfileCommonSegmentsAsync{this, "tarvo.profile.common.segments"};
    GetSettings<ExperienceScopeDto> TarvoProfileExperienceAsync{this, "tarvo.profile.experience"};
    GetSettings<CardCollectionSegmentScopeDto> TarvoProfileCardsCollectionsSegmentsAsync{
        this, "tarvo.profile.cards.collections.segments"};
    GetSettings<CardCollectionScopeDto> TarvoProfileCardsCollectionsAsync{
        this, "tarvo.profile.cards.collections"};
    GetSettings<CardPackScopeDto> TarvoProfileCardsPacksAsync{this, "tarvo.profile.cards.packs"};
    GetSettings<CardSetsScopeDto> TarvoProfileCardsSetsAsync{this, "tarvo.profile.cards.sets"};
    GetSettings<CardChancesScopeDto> TarvoProfileCardsChancesAsync{this, "tarvo.profile.cards.chances"};
    GetSettings<CardRepeatsSafeScopeDto> TarvoProfileCardsRepeatsAsync{this, "tarvo.profile.cards.repeats"};
    GetSettings<DailyMissionScopeDto> TarvoProfileDailyMissionsAsync{this, "tarvo.profile.daily.missions"};
    GetSettings<DailyMissionSetScopeDto> TarvoProfileDailyMissionsSetsAsync{
        this, "tarvo.profile.daily.missions.sets"};
    GetSettings<DailyMissionPoolScopeDto> TarvoProfileDailyMissionsPoolsAsync{
        this, "tarvo.profile.daily.missions.pools"};
    GetSettings<WeeklyMissionScopeDto> TarvoProfileWeeklyMissionsAsync{this, "tarvo.profile.weekly.missions"};
    GetSettings<CalendarDayScopeDto> TarvoProfileCalendarDaysAsync{this, "tarvo.profile.calendar.days"};
    GetSettings<CalendarRuleScopeDto> TarvoProfileCalendarRulesAsync{this, "tarvo.profile.calendar.rules"};
    GetSettings<CalendarTargetScopeDto> TarvoProfileCalendarTargetsAsync{
        this, "tarvo.profile.calendar.targets"};
    GetSettings<MilestoneCheckPointSegmentScopeDto> TarvoProfileMilestoneCheckpointsSegmentsAsync{
        this, "tarvo.profile.milestone.checkpoints.segments"};
    GetSettings<SkinScopeDto> TarvoProfileSkinsAsync{this, "tarvo.profile.skins"};
    GetSettings<SkinRewardScopeDto> TarvoProfileSkinsRewardsAsync{this, "tarvo.profile.skins.rewards"};
    GetSettings<GiftScopeDto> TarvoProfileGiftsAsync{this, "tarvo.profile.gifts"};
    GetSettings<ReferralEngagementScopeDto> TarvoProfileReferralEngagementsAsync{
        this, "tarvo.profile.referral.engagements"};
    GetSettings<ReferralCheckPointScopeDto> TarvoProfileReferralCheckpointsAsync{
        this, "tarvo.profile.referral.checkpoints"};
    GetSettings<BoosterDefinitionScopeDto> TarvoProfileBoostersAsync{this, "tarvo.profile.boosters"};
    GetSettings<BoosterEventScopeDto> TarvoProfileBoostersEventsAsync{this, "tarvo.profile.boosters.events"};
    GetSettings<ChallengeEventScopeDto> TarvoProfileChallengesEventsAsync{
        this, "tarvo.profile.challenges.events"};
    GetSettings<ThimbleEventScopeDto> TarvoProfileThimblesEventsAsync{this, "tarvo.profile.thimbles.events"};
    GetSettings<ChestScopeDto> TarvoProfileChestsAsync{this, "tarvo.profile.chests"};
    GetSettings<EventContainerScopeDto> TarvoProfileEventContainersAsync{
        this, "tarvo.profile.event.containers"};
    GetSettings<EventResourceScopeDto> TarvoProfileEventResourcesAsync{this, "tarvo.profile.event.resources"};
};

}
