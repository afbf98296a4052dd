/*
 * Describes the messages for reading, upgrading and attacking a city. The state and upgrade
 * answers bring the city's index together with its items, so they can be read alike, while an
 * attack is answered by an empty record.
 */
#pragma once

#include "shared/Boosters.h"
#include "shared/Protocol.h"
#include "shared/city/CityState.h"

// The cities as their service holds them, and what players do to them.
namespace Shared::City {

RECORD(StateResponse, Record,
    (int32_t) CityIndex,
    (List<CityItemState>) CityItems);
RECORD(StateRequest, PayloadRequest<StateResponse>, (std::optional<int64_t>) UserId);

RECORD(UpgradeResponse, InventoryDeltaResponse,
    (int32_t) CityIndex,
    (List<CityItemState>) CityItems);
RECORD(UpgradeRequest, PayloadRequest<UpgradeResponse>,
    (String) UpgradeKey,
    (bool) FreeUpgrade,
    (List<SignedBooster>) ActiveBoosters);

RECORD(UpgradeBatchResponse, InventoryDeltaResponse,
    (int32_t) CityIndex,
    (List<CityItemState>) CityItems);
// Entries keep their own key, free flag and boosters: three upgrades mean three such sets, yet the
// response holds a single `CityItems` list.
RECORD(UpgradeBatchRequest, PayloadRequest<UpgradeBatchResponse>, (List<UpgradeRequest>) Requests);

RECORD(AttackResponse, Record);
// `Payload` and `Signature` match the fields of the board's `ShutDownTicket`. Take both from the
// same ticket, the latest one if the target was changed.
RECORD(AttackRequest, PayloadRequest<AttackResponse>,
    (Signed<ShutDownPayload>) Payload,
    (Secret) Signature,
    (String) ItemKey,
    (bool) BonusOn);

RECORD(AdsPlacementResponse, Record, (Nested<SignedPayload<Shared::AdsPlacement>>) AdsPlacement);
RECORD(AdsPlacementRequest, PayloadRequest<AdsPlacementResponse>);

RECORD(SegmentUpdateResponse, Record);
RECORD(SegmentUpdateRequest, PayloadRequest<SegmentUpdateResponse>, (String) SegmentKey);

// For development builds.
RECORD(CheatCityIndexResponse, Record,
    (int32_t) CityIndex,
    (List<CityItemState>) CityItems);
RECORD(CheatCityIndexRequest, PayloadRequest<CheatCityIndexResponse>, (int32_t) CityIndex);

// Base of the city's push messages, of which there is none so far.
struct CityNotifyMessage : BaseNotifyMessage {
    static constexpr std::string_view Scope = "tarvo-city";

    FIELDS(BaseNotifyMessage)
};

}
