/*
 * Describes what arrives for each settings scope. Most records wrap a single list called `Items`,
 * and the types in that list come from the headers of their features. The wrappers matter because
 * each scope needs a type of its own: `GameSettingsManager` is asked for a scope by that type
 * alone, and `SettingsV1Client` uses it to say what a call returns.
 */
#pragma once

#include "shared/profile/BoosterSettings.h"
#include "shared/profile/Calendar.h"
#include "shared/profile/CardSettings.h"
#include "shared/profile/Challenges.h"
#include "shared/profile/CheckPoints.h"
#include "shared/profile/Chests.h"
#include "shared/profile/CommonSettings.h"
#include "shared/profile/EventContainers.h"
#include "shared/profile/Experience.h"
#include "shared/profile/Gifts.h"
#include "shared/profile/Missions.h"
#include "shared/profile/Skins.h"
#include "shared/profile/Thimbles.h"

// The contents of the profile's settings scopes. `CommonScopeDto` is one by itself.
namespace Shared::Profile {

// Rewards for players who were brought in.
RECORD(ReferralCheckPointSegmentDto, Record,
    (String) SegmentKey,
    (Json) Filters,
    (List<ItemDefinition>) Items);

// Also stands for engagements through the aliases below. A field added here therefore appears in
// both referral scopes.
RECORD(ReferralCheckPointDto, Record,
    (String) Key,
    (int32_t) TotalUsers,
    (int32_t) ExperienceThreshold,
    (List<ReferralCheckPointSegmentDto>) Segments);

using ReferralEngagementSegmentDto = ReferralCheckPointSegmentDto;
using ReferralEngagementDto = ReferralCheckPointDto;

// `ExchangeItems` is a list, so one resource can be exchanged for several items, or for none when
// it is empty.
RECORD(EventResourceDto, Record,
    (String) Key,
    (List<ItemDefinition>) ExchangeItems);

RECORD(CommonSegmentScopeDto, Record, (List<CommonSegmentDto>) Items);
RECORD(ExperienceScopeDto, Record, (List<ProfileExperienceItemDto>) Items);

RECORD(CardCollectionSegmentScopeDto, Record, (List<CardCollectionSegmentDto>) Items);
RECORD(CardCollectionScopeDto, Record, (List<CardCollectionDto>) Items);
RECORD(CardPackScopeDto, Record, (List<CardPackDto>) Items);
RECORD(CardSetsScopeDto, Record, (List<CardSetsDto>) Items);
RECORD(CardChancesScopeDto, Record, (List<CardChancesDto>) Items);
RECORD(CardRepeatsSafeScopeDto, Record, (List<CardRepeatsSafeDto>) Items);

RECORD(DailyMissionScopeDto, Record, (List<DailyMissionDto>) Items);
RECORD(DailyMissionSetScopeDto, Record, (List<DailyMissionSetDto>) Items);
RECORD(DailyMissionPoolScopeDto, Record, (List<DailyMissionPoolDto>) Items);
RECORD(WeeklyMissionScopeDto, Record, (List<WeeklyMissionDto>) Items);

RECORD(CalendarDayScopeDto, Record, (List<CalendarDayDto>) Items);
RECORD(CalendarRuleScopeDto, Record, (List<CalendarRuleDto>) Items);
RECORD(CalendarTargetScopeDto, Record, (List<CalendarTargetDto>) Items);

RECORD(MilestoneCheckPointSegmentScopeDto, Record, (List<MilestoneCheckPointSegmentDto>) Items);

RECORD(SkinScopeDto, Record, (List<SkinDto>) Items);
RECORD(SkinRewardScopeDto, Record, (List<SkinRewardDto>) Items);

RECORD(GiftScopeDto, Record, (List<GiftDto>) Items);
// `ReferralEngagementDto` is only another name for `ReferralCheckPointDto`, so this list has the
// same type as the one in the next record. Only the wrappers keep the two scopes apart.
RECORD(ReferralEngagementScopeDto, Record, (List<ReferralEngagementDto>) Items);
RECORD(ReferralCheckPointScopeDto, Record, (List<ReferralCheckPointDto>) Items);

// The one list here with `Poly` elements, as a booster definition can be one of several types
// behind a common base. The other lists hold their elements directly.
RECORD(BoosterDefinitionScopeDto, Record, (List<Poly<BoosterDefinitionDto>>) Items);
RECORD(BoosterEventScopeDto, Record, (List<BoosterEventDto>) Items);
// `ChallengesCheats` reads this scope through `GameSettingsManager` and has to expect an empty
// `Items`.
RECORD(ChallengeEventScopeDto, Record, (List<ChallengeEventDto>) Items);
RECORD(ThimbleEventScopeDto, Record, (List<ThimbleEventDto>) Items);
RECORD(EventContainerScopeDto, Record, (List<EventContainerDto>) Items);
RECORD(EventResourceScopeDto, Record, (List<EventResourceDto>) Items);

}
