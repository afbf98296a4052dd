/*
 * Declares what the client sends about the player and what it gets back, in pairs of a request and
 * its answer. A request derives from `PayloadRequest` of its answer, so the request type alone
 * tells a call which answer to expect, and the answer has to be declared first. Answers that
 * derive from `InventoryDeltaResponse` also report changes to the player's items, and several of
 * them carry the new state of their feature as well.
 */
#pragma once

#include "shared/Protocol.h"
#include "shared/profile/Calendar.h"
#include "shared/profile/Experience.h"
#include "shared/profile/Missions.h"
#include "shared/profile/Skins.h"
#include "shared/profile/TutorialState.h"

// The player: name, progress, missions, looks and friends brought in.
namespace Shared::Profile {

// `Avatar` is plain Json, so no field of it is fixed here. `ProfileAvatarUpdateRequest` sends it
// back in the same form.
RECORD(ProfileResponse, Record,
    (String) Name,
    (Json) Avatar);
RECORD(ProfileRequest, PayloadRequest<ProfileResponse>);

RECORD(ProfileNameUpdateResponse, Record);
RECORD(ProfileNameUpdateRequest, PayloadRequest<ProfileNameUpdateResponse>, (String) Name);

RECORD(ProfileAvatarUpdateResponse, Record);
RECORD(ProfileAvatarUpdateRequest, PayloadRequest<ProfileAvatarUpdateResponse>, (Json) Avatar);

RECORD(SegmentUpdateResponse, Record);
RECORD(SegmentUpdateRequest, PayloadRequest<SegmentUpdateResponse>, (String) SegmentKey);

// `StateResponse` repeats these three fields under the same names, so a change to them belongs in
// both records.
RECORD(ExperienceStateResponse, Record,
    (Nested<ProfileExperienceState>) ExperienceState,
    (Nested<LadderKeyDto>) GlobalXpLadderKey,
    (Nested<LadderKeyDto>) GlobalXpGeoLadderKey);
RECORD(ExperienceStateRequest, PayloadRequest<ExperienceStateResponse>);

// Brings the new experience state but, unlike `ExperienceStateResponse`, no ladder keys.
RECORD(ExperienceUnlockResponse, InventoryDeltaResponse, (Nested<ProfileExperienceState>) ExperienceState);
RECORD(ExperienceUnlockRequest, PayloadRequest<ExperienceUnlockResponse>, (String) GroupKey);

RECORD(TutorialStateResponse, Record, (Nested<TutorialState>) State);
RECORD(TutorialStateRequest, PayloadRequest<TutorialStateResponse>);

RECORD(TutorialProgressResponse, Record);
// `TutorialV1Client` names the field `Type` in a string, so a new name for it must be written
// there too.
RECORD(TutorialProgressRequest, PayloadRequest<TutorialProgressResponse>,
    (int32_t) Type,
    (int32_t) Step);

// The type is written as `Profile::CalendarState` because the field has the same name and would
// hide the type inside the record. `TutorialStateResponse` calls its field `State` and can do
// without this.
RECORD(CalendarStateResponse, Record, (Nested<Profile::CalendarState>) CalendarState);
RECORD(CalendarStateRequest, PayloadRequest<CalendarStateResponse>);

RECORD(CalendarDailyRewardResponse, InventoryDeltaResponse, (Nested<Profile::CalendarState>) CalendarState);
RECORD(CalendarDailyRewardRequest, PayloadRequest<CalendarDailyRewardResponse>);

RECORD(CalendarCheckPointResponse, InventoryDeltaResponse, (Nested<Profile::CalendarState>) CalendarState);
RECORD(CalendarCheckPointRequest, PayloadRequest<CalendarCheckPointResponse>, (String) CheckPointKey);

RECORD(MissionsStateResponse, Record, (Nested<Profile::MissionsState>) MissionsState);
RECORD(MissionsStateRequest, PayloadRequest<MissionsStateResponse>);

RECORD(MissionsCompleteDailyResponse, InventoryDeltaResponse, (Nested<Profile::MissionsState>) MissionsState);
RECORD(MissionsCompleteDailyRequest, PayloadRequest<MissionsCompleteDailyResponse>, (int32_t) MissionIndex);

RECORD(MissionsCompleteWeeklyResponse, InventoryDeltaResponse, (Nested<Profile::MissionsState>) MissionsState);
// A weekly reward is picked by the key of its check point, while a daily mission is picked by its
// number.
RECORD(MissionsCompleteWeeklyRequest, PayloadRequest<MissionsCompleteWeeklyResponse>, (String) CheckPointKey);

RECORD(SkinsResponse, Record, (Nested<Profile::SkinsState>) SkinsState);
RECORD(SkinsRequest, PayloadRequest<SkinsResponse>);

RECORD(SkinsCollectResponse, InventoryDeltaResponse,
    (Nested<Profile::SkinsState>) SkinsState,
    (List<String>) CollectedSkins);
RECORD(SkinsCollectRequest, PayloadRequest<SkinsCollectResponse>, (String) SkinKey);

RECORD(SkinsSelectResponse, Record, (Nested<Profile::SkinsState>) SkinsState);
// `SkinType` is also spelt out as a string in `SkinsV1Client`, which has to follow when the field
// is renamed.
RECORD(SkinsSelectRequest, PayloadRequest<SkinsSelectResponse>,
    (Profile::SkinType) SkinType,
    (String) SkinKey);

RECORD(SkinsRewardResponse, InventoryDeltaResponse, (Nested<Profile::SkinsState>) SkinsState);
RECORD(SkinsRewardRequest, PayloadRequest<SkinsRewardResponse>,
    (Profile::SkinType) SkinType,
    (int32_t) BlockIndex);

RECORD(ReferralCheckPointStateDto, Record,
    (String) CheckPointKey,
    (int32_t) EngagedUsers,
    (bool) RewardTaken);

RECORD(ReferralStateResponse, Record,
    (int32_t) EngagedUsers,
    (int32_t) TakenRewards,
    (List<ReferralCheckPointStateDto>) CheckPoints);
RECORD(ReferralStateRequest, PayloadRequest<ReferralStateResponse>);

// Adds nothing to the item changes. To see the new `RewardTaken` and `TakenRewards`, the caller
// has to ask for the referral state again.
RECORD(ReferralRewardCheckPointResponse, InventoryDeltaResponse);
RECORD(ReferralRewardCheckPointRequest, PayloadRequest<ReferralRewardCheckPointResponse>,
    (String) CheckPointKey,
    (String) SegmentKey);

RECORD(ReferralRewardEngagementResponse, InventoryDeltaResponse);
RECORD(ReferralRewardEngagementRequest, PayloadRequest<ReferralRewardEngagementResponse>, (String) SegmentKey);

}
