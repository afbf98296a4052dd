/*
 * Gathers the records of cards, events, items, the journal and the player, and joins their states
 * into one answer. The parts reuse the types of the separate answers, so both can be handled by
 * the same code. The state types that share a field's name are written with `Profile::`, or the
 * field would hide them.
 */
#pragma once

#include "clients/profile/CardRecords.h"
#include "clients/profile/EventRecords.h"
#include "clients/profile/ItemRecords.h"
#include "clients/profile/JournalRecords.h"
#include "clients/profile/PlayerRecords.h"

namespace Shared::Profile {

// The whole profile in one answer, as the game starts with it.
RECORD(StateResponse, Record,
    (List<Poly<ItemDto>>) Items,
    (List<SignedBooster>) ActiveBoosters,
    (List<ActiveBoosterEventDto>) BoosterEvents,
    (List<ActiveChallengeEventDto>) ChallengeEvents,
    (List<ChallengeDto>) ChallengeStates,
    (List<ActiveThimbleEventDto>) ThimbleEvents,
    (List<Poly<JournalRecordDto>>) JournalRecords,
    (List<TakenGiftDto>) TakenGifts,
    (List<RewardDto>) Rewards,
    (Nested<Profile::TutorialState>) TutorialState,
    (Nested<CardsState>) CardsPermanentState,
    (Nested<CardsState>) CardsSeasonState,
    (String) NextSeasonCollectionRootKey,
    (Nested<Profile::CalendarState>) CalendarState,
    (Nested<ProfileExperienceState>) ExperienceState,
    (Nested<LadderKeyDto>) GlobalXpLadderKey,
    (Nested<LadderKeyDto>) GlobalXpGeoLadderKey,
    (Nested<Profile::ChestState>) ChestState,
    (Nested<Profile::CheckPointsState>) CheckPointsState,
    (Nested<Profile::MissionsState>) MissionsState,
    (Nested<Profile::SkinsState>) SkinsState,
    (Nested<Profile::ThimblesState>) ThimblesState);
// Adds no fields to the request. `GameV1Client` fetches the same answer with `StateAsync`, which
// names only the response.
RECORD(StateRequest, PayloadRequest<StateResponse>);

}
