/*
 * Lists what the player owns or may still take, and turns gifts, rewards, purchases and chests
 * into items. Rewards and purchases go in two steps: a list call gives the records, and a take
 * call sends back the ids of those wanted. The calls that hand out items answer with an
 * `InventoryDeltaResponse`.
 */
#pragma once

#include "shared/Protocol.h"
#include "shared/profile/Chests.h"

// The player's items and where they come from: chests, gifts, rewards and purchases.
namespace Shared::Profile {

RECORD(ItemsResponse, Record, (List<Poly<ItemDto>>) Items);
RECORD(ItemsRequest, PayloadRequest<ItemsResponse>);

RECORD(EventExchangeResponse, InventoryDeltaResponse);
RECORD(EventExchangeRequest, PayloadRequest<EventExchangeResponse>, (List<String>) ResourceKeys);

RECORD(ChestStateResponse, Record, (Nested<ChestState>) State);
RECORD(ChestStateRequest, PayloadRequest<ChestStateResponse>);

RECORD(ChestOpenResponse, InventoryDeltaResponse, (Nested<ChestState>) State);
RECORD(ChestOpenRequest, PayloadRequest<ChestOpenResponse>, (String) ChestKey);

RECORD(TakenGiftDto, Record,
    (String) GiftKey,
    (DateTime) CreatedAt,
    (DateTime) ExpiresAt);

RECORD(GiftHistoryResponse, Record, (List<TakenGiftDto>) TakenGifts);
RECORD(GiftHistoryRequest, PayloadRequest<GiftHistoryResponse>);

RECORD(GiftCollectResponse, InventoryDeltaResponse);
RECORD(GiftCollectRequest, PayloadRequest<GiftCollectResponse>,
    (String) GiftKey,
    (String) SegmentKey);

// `OperationSource` may be missing, so a reader needs a case for a reward without a known source.
RECORD(RewardDto, Record,
    (String) RewardId,
    (std::optional<Shared::OperationSource>) OperationSource,
    (List<ItemDefinition>) Items);

RECORD(RewardListResponse, Record, (List<RewardDto>) Rewards);
RECORD(RewardListRequest, PayloadRequest<RewardListResponse>);

RECORD(RewardTakeResponse, InventoryDeltaResponse);
RECORD(RewardTakeRequest, PayloadRequest<RewardTakeResponse>, (List<String>) RewardIds);

// Of the three ids, `OrderId` is the one that `PurchaseTakeRequest` sends back. `Metadata` is free
// JSON, with no fields fixed here.
RECORD(PurchaseDto, Record,
    (String) OrderId,
    (String) PlacementId,
    (String) TransactionId,
    (List<ItemDefinition>) Items,
    (Json) Metadata);

RECORD(PurchaseListResponse, Record, (List<PurchaseDto>) Purchases);
RECORD(PurchaseListRequest, PayloadRequest<PurchaseListResponse>);

RECORD(PurchaseTakeResponse, InventoryDeltaResponse);
// One call can take several orders: two ids in `OrderIds` give one answer for both.
RECORD(PurchaseTakeRequest, PayloadRequest<PurchaseTakeResponse>, (List<String>) OrderIds);

RECORD(PurchaseSignedResponse, InventoryDeltaResponse);
// Identifies the purchase by a token instead of order ids, so it needs no list call first. The
// token is held as a `Secret`, as signatures are elsewhere.
RECORD(PurchaseSignedRequest, PayloadRequest<PurchaseSignedResponse>, (Secret) OfferJwt);

}
