/*
 * Lets the player find, join and play events. Boosters, challenges and thimbles follow one course:
 * a call lists the active events, another activates one by its `EventKey` and a segment, and a
 * state call returns what the player has running. Rewards, thimble games and milestone steps
 * answer with an inventory change beside the new state. Milestones have no activation call here;
 * their progress is kept as check points.
 */
#pragma once

#include "shared/Boosters.h"
#include "shared/Protocol.h"
#include "shared/profile/Challenges.h"
#include "shared/profile/CheckPoints.h"
#include "shared/profile/Thimbles.h"

// Events that players join: boosters, challenges, thimbles and milestones.
namespace Shared::Profile {

// An event that is on. Nobody can join it any more once less than `ActivationThreshold` is left.
RECORD(ActiveEventDto, Record,
    (String) EventKey,
    (TimeSpan) ActivationThreshold,
    (DateTime) StartsAt,
    (DateTime) FinishAt);

// The three derived records differ in the name of their flag alone, which tells an event already
// joined from one still open to the player.
RECORD(ActiveBoosterEventDto, ActiveEventDto, (bool) BoosterActivated);
RECORD(ActiveChallengeEventDto, ActiveEventDto, (bool) ChallengeActivated);
RECORD(ActiveThimbleEventDto, ActiveEventDto, (bool) ThimbleActivated);

RECORD(ActiveBoosterEventsResponse, Record, (List<ActiveBoosterEventDto>) BoosterEvents);
RECORD(ActiveBoosterEventsRequest, PayloadRequest<ActiveBoosterEventsResponse>);

// These are the records that requests such as a dice throw, a city upgrade or a pack opening take
// as `ActiveBoosters`.
RECORD(BoosterStateResponse, Record, (List<SignedBooster>) Boosters);
RECORD(BoosterStateRequest, PayloadRequest<BoosterStateResponse>);

RECORD(BoosterEventActivateResponse, Record, (List<SignedBooster>) ActivatedBoosters);
RECORD(BoosterEventActivateRequest, PayloadRequest<BoosterEventActivateResponse>,
    (String) EventKey,
    (String) SegmentKey);

// Extends `InventoryDeltaResponse`, unlike the activation by event above, because here an item
// from the inventory is activated, by `BoosterKey` instead of an event.
RECORD(BoosterItemActivateResponse, InventoryDeltaResponse, (List<SignedBooster>) ActivatedBoosters);
RECORD(BoosterItemActivateRequest, PayloadRequest<BoosterItemActivateResponse>, (String) BoosterKey);

RECORD(ActiveChallengeEventsResponse, Record, (List<ActiveChallengeEventDto>) ChallengeEvents);
RECORD(ActiveChallengeEventsRequest, PayloadRequest<ActiveChallengeEventsResponse>);

RECORD(ChallengeStateResponse, Record, (List<ChallengeDto>) Challenges);
RECORD(ChallengeStateRequest, PayloadRequest<ChallengeStateResponse>);

// Returns the one challenge just activated, while the reward calls below return a list; a caller
// must merge the first and can go through the second.
RECORD(ChallengeActivateResponse, Record, (Nested<ChallengeDto>) ActivatedChallenge);
RECORD(ChallengeActivateRequest, PayloadRequest<ChallengeActivateResponse>,
    (String) EventKey,
    (String) SegmentKey);

RECORD(ChallengeRewardEventResponse, InventoryDeltaResponse, (List<ChallengeDto>) Challenges);
RECORD(ChallengeRewardEventRequest, PayloadRequest<ChallengeRewardEventResponse>,
    (String) EventKey,
    (String) RewardKey);

// A task is named by its event and its own key together. `ChallengeDeltaDto` reports progress by
// the same pair.
RECORD(ChallengeRewardTaskResponse, InventoryDeltaResponse, (List<ChallengeDto>) Challenges);
RECORD(ChallengeRewardTaskRequest, PayloadRequest<ChallengeRewardTaskResponse>,
    (String) EventKey,
    (String) TaskKey);

RECORD(ActiveThimbleEventsResponse, Record, (List<ActiveThimbleEventDto>) ThimbleEvents);
RECORD(ActiveThimbleEventsRequest, PayloadRequest<ActiveThimbleEventsResponse>);

// The type is qualified because the field bears the same name; unqualified, the name would change
// its meaning within the class, which C++ does not allow.
RECORD(ThimbleStateResponse, Record, (Nested<Profile::ThimblesState>) ThimblesState);
RECORD(ThimbleStateRequest, PayloadRequest<ThimbleStateResponse>);

RECORD(ThimbleActivateResponse, InventoryDeltaResponse, (Nested<ThimbleDto>) ActivatedThimble);
RECORD(ThimbleActivateRequest, PayloadRequest<ThimbleActivateResponse>,
    (String) EventKey,
    (String) SegmentKey);

RECORD(ThimbleMultiplierResponse, Record, (List<ThimbleDto>) Thimbles);
RECORD(ThimbleMultiplierRequest, PayloadRequest<ThimbleMultiplierResponse>,
    (String) EventKey,
    (int32_t) Multiplier);

RECORD(ThimblePlayResponse, InventoryDeltaResponse, (List<ThimbleDto>) Thimbles);
// Carries its own `Multiplier` although `ThimbleMultiplierRequest` sends one too, so the caller
// must fill it in here as well.
RECORD(ThimblePlayRequest, PayloadRequest<ThimblePlayResponse>,
    (String) EventKey,
    (int32_t) Multiplier);

// Used both when a milestone is announced as started and in the answer to the cheat that finishes
// one.
RECORD(MilestoneDto, Record,
    (String) MilestoneId,
    (String) MilestoneKey,
    (int64_t) MilestoneNumber,
    (String) MilestoneRootKey,
    (DateTime) StartsAt,
    (DateTime) FinishAt,
    (bool) Pause);

RECORD(MilestoneProgressStateResponse, Record, (Nested<CheckPointsState>) State);
RECORD(MilestoneProgressStateRequest, PayloadRequest<MilestoneProgressStateResponse>);

RECORD(MilestoneStepCompleteResponse, InventoryDeltaResponse, (Nested<CheckPointsState>) State);
// Takes several check points in one call: with three keys there is still one answer, with one
// `State` and one inventory change.
RECORD(MilestoneStepCompleteRequest, PayloadRequest<MilestoneStepCompleteResponse>, (List<String>) CheckPointKeys);

}
