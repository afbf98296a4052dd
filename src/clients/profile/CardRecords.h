/*
 * Carries the player's card states, the opening of packs and safes, and the exchange of cards
 * between friends. The pack and safe answers extend `InventoryDeltaResponse`, so the change to the
 * inventory arrives together with the new card state. The exchange runs by claims: one call begins
 * a claim on a friend, and later calls close it or donate the card by its `ClaimId`.
 */
#pragma once

#include "shared/Boosters.h"
#include "shared/Protocol.h"
#include "shared/profile/CardSettings.h"
#include "shared/profile/CardsState.h"

// Card collections, and cards that friends ask each other for.
namespace Shared::Profile {

RECORD(SeasonDto, Record,
    (String) SeasonId,
    (String) SeasonKey,
    (int64_t) SeasonNumber,
    (String) CollectionRootKey,
    (DateTime) StartsAt,
    (DateTime) FinishAt);

// Both collections come back at once here. The pack and safe answers below hold a single `State`;
// for the intro and the safes, the request's `CollectionType` says which collection is meant.
RECORD(CardsStateResponse, Record,
    (Nested<CardsState>) PermanentState,
    (Nested<CardsState>) SeasonState,
    (String) NextSeasonCollectionRootKey);
RECORD(CardsStateRequest, PayloadRequest<CardsStateResponse>);

RECORD(CardsPackIntroResponse, InventoryDeltaResponse, (Nested<CardsState>) State);
RECORD(CardsPackIntroRequest, PayloadRequest<CardsPackIntroResponse>,
    (CardCollectionType) CollectionType,
    (String) SegmentKey);

// `CollectedCards` may repeat a key: a pack with two copies of one card lists it twice, so
// gathering the keys in a set would lose a copy.
RECORD(CardsPackOpenResponse, InventoryDeltaResponse,
    (Nested<CardsState>) State,
    (bool) CollectionCompleted,
    (List<String>) CollectedCards, // one entry for each copy
    (List<String>) CompletedSets);
// Names no `CollectionType`, unlike the intro and the safes; the pack is told by `PackRootKey`.
RECORD(CardsPackOpenRequest, PayloadRequest<CardsPackOpenResponse>,
    (String) SegmentKey,
    (String) PackRootKey,
    (List<SignedBooster>) ActiveBoosters);

RECORD(CardsSafeOpenResponse, InventoryDeltaResponse, (Nested<CardsState>) State);
RECORD(CardsSafeOpenRequest, PayloadRequest<CardsSafeOpenResponse>,
    (CardCollectionType) CollectionType,
    (String) SafeKey);

RECORD(CardsSafeReleaseResponse, InventoryDeltaResponse, (Nested<CardsState>) State);
RECORD(CardsSafeReleaseRequest, PayloadRequest<CardsSafeReleaseResponse>,
    (CardCollectionType) CollectionType,
    (String) SafeKey);

// A friend's question for a card.
RECORD(CardClaimDto, Record,
    (CardCollectionType) CollectionType,
    (String) CardKey,
    (DateTime) CreatedAt,
    (DateTime) ExpiresAt);

RECORD(IncomingCardClaimDto, CardClaimDto, (int64_t) FriendId);
RECORD(OutgoingCardClaimDto, CardClaimDto, (int64_t) FriendId, (bool) Approved);

RECORD(ExchangeStateResponse, Record,
    (DateTime) PivotDate,
    (int32_t) RequestedToday,
    (List<IncomingCardClaimDto>) Incomings,
    (List<OutgoingCardClaimDto>) Outgoings);
RECORD(ExchangeStateRequest, PayloadRequest<ExchangeStateResponse>);

RECORD(CardAskBeginResponse, Record);
RECORD(CardAskBeginRequest, PayloadRequest<CardAskBeginResponse>,
    (int64_t) FriendId,
    (CardCollectionType) CollectionType,
    (String) CardKey);

RECORD(CardAskCloseResponse, Record);
RECORD(CardAskCloseRequest, PayloadRequest<CardAskCloseResponse>, (String) ClaimId);

RECORD(CardDonateResponse, Record);
// The giver learns the `ClaimId` from `CardAskNotifyMessage`.
RECORD(CardDonateRequest, PayloadRequest<CardDonateResponse>, (String) ClaimId);

}
