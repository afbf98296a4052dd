/*
 * Defines the messages that report changes to inventory, cards, events, missions, rewards and
 * purchases without a request from the game. They derive from `ProfileNotifyMessage` and so share
 * its `Scope`. Most of their contents are the records that the request calls return, so a pushed
 * change and a fetched one can be handled by the same code.
 */
#pragma once

#include "clients/NotifyMessage.h"
#include "clients/profile/CardRecords.h"
#include "clients/profile/EventRecords.h"
#include "clients/profile/ItemRecords.h"
#include "clients/profile/JournalRecords.h"
#include "shared/profile/Missions.h"

// What the profile service tells on its own, in the container `Scope`. `NotifyType` names a message's type.
namespace Shared::Profile {

struct ProfileNotifyMessage : BaseNotifyMessage {
    // Being static and inherited, the scope can be read from a message's type without an instance.
    static constexpr std::string_view Scope = "tarvo-profile";

    FIELDS(BaseNotifyMessage)
};

RECORD(InventoryUpdateNotifyMessage, ProfileNotifyMessage,
    (std::optional<Shared::OperationSource>) OperationSource,
    (Nested<DebitDeltaDto>) DebitDelta,
    (Nested<CreditDeltaDto>) CreditDelta);

// What other players did to the player.
RECORD(BankHeistNotifyMessage, ProfileNotifyMessage, (Nested<DebitDeltaDto>) DebitDelta);
RECORD(SpyHuntNotifyMessage, ProfileNotifyMessage, (Nested<DebitDeltaDto>) DebitDelta);
// Tells where the attack struck but not who attacked; the journal's shut-down entry names the
// opponent and has no city or item.
RECORD(ShutDownNotifyMessage, ProfileNotifyMessage,
    (int32_t) CityIndex,
    (String) ItemKey, // missing: nothing was hit
    (bool) ShieldOn);
// Holds one entry of the same mixed kind as the list in `JournalResponse`.
RECORD(JournalUpdateNotifyMessage, ProfileNotifyMessage, (Poly<JournalRecordDto>) Record);

// `ClaimId` is what `CardDonateRequest` and `CardAskCloseRequest` need, so keep it until the claim
// is settled.
RECORD(CardAskNotifyMessage, ProfileNotifyMessage,
    (int64_t) UserId, // the friend who asks
    (String) ClaimId,
    (CardCollectionType) CollectionType,
    (String) CardKey);
RECORD(CardDonateNotifyMessage, ProfileNotifyMessage,
    (int64_t) UserId, // the friend who gave the card
    (String) ClaimId,
    (CardCollectionType) CollectionType,
    (String) CardKey);

// The event has the same record as in the list of active events, so it can be added there as it
// is.
RECORD(BoosterEventStartedNotifyMessage, ProfileNotifyMessage, (Nested<ActiveBoosterEventDto>) BoosterEvent);
RECORD(ChallengeEventStartedNotifyMessage, ProfileNotifyMessage, (Nested<ActiveChallengeEventDto>) ChallengeEvent);
RECORD(ThimbleEventStartedNotifyMessage, ProfileNotifyMessage, (Nested<ActiveThimbleEventDto>) ThimbleEvent);
RECORD(MilestoneStartedNotifyMessage, ProfileNotifyMessage, (Nested<MilestoneDto>) Milestone);
RECORD(SeasonStartedNotifyMessage, ProfileNotifyMessage, (Nested<SeasonDto>) Season);

RECORD(ChallengeDeltaDto, Record,
    (String) EventKey,
    (String) TaskKey,
    (int64_t) ProgressDelta);

// Brings the changed challenges and, beside them, the progress made by single tasks.
RECORD(ChallengesUpdateNotifyMessage, ProfileNotifyMessage,
    (List<ChallengeDto>) UpdatedChallenges,
    (List<ChallengeDeltaDto>) ChallengeDeltas);

// `Profile::` keeps the type apart from the field of the same name, as in the missions message
// below.
RECORD(CheckPointsUpdateNotifyMessage, ProfileNotifyMessage,
    (Nested<Profile::CheckPointsState>) CheckPointsState,
    (Nested<CheckPointsMultiplierBooster>) ActiveBooster,
    (int64_t) DeltaValue);

RECORD(MissionsUpdateNotifyMessage, ProfileNotifyMessage, (Nested<Profile::MissionsState>) MissionsState);

// A purchase that the game may take.
RECORD(OfferPurchasedNotifyMessage, ProfileNotifyMessage, (Nested<PurchaseDto>) Purchase);
RECORD(RewardCreatedNotifyMessage, ProfileNotifyMessage, (Nested<RewardDto>) Reward);

}
