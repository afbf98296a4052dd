#pragma once

#include "clients/board/MatchRecords.h"
#include "shared/Boosters.h"
#include "shared/board/BoardState.h"
#include "shared/board/CommunityChestState.h"
#include "shared/board/CubesDto.h"
#include "shared/board/DicesState.h"

// The board as its service holds it, and what the player does there.
namespace Shared::Board {

// The services send the very records that the rules keep, but for the city's number, which only the profile
// knows.
using GameStateDto = BoardState;
using DicesStateDto = DicesState;

RECORD(StateResponse, Record,
    (int64_t) EngineVersion,
    (Nested<DicesStateDto>) DicesState,
    (Nested<GameStateDto>) GameState,
    (Nested<CommunityChestState>) ChestState);
RECORD(StateRequest, PayloadRequest<StateResponse>);

// How the player stood in the running event before a throw.
RECORD(EventPointsMetricsDto, Record,
    (String) RootKey,
    (int32_t) InitialDices,
    (int32_t) TargetGroup,
    (int64_t) TargetPoints,
    (float) TargetProgress);

RECORD(BankHeistStateDto, Record,
    (std::optional<int64_t>) OpponentId,
    (std::optional<int32_t>) OpponentCityIndex,
    (Nested<SignedPayload<Shared::AdsPlacement>>) AdsPlacement);

RECORD(ShutDownStateDto, ShutDownTicket,
    (Nested<SignedPayload<AdsPlacement>>) BonusOnPlacement,
    (Nested<SignedPayload<AdsPlacement>>) BonusOffPlacement);

RECORD(SpyHuntStateDto, Record,
    (std::optional<int64_t>) OpponentId,
    (std::optional<int32_t>) OpponentCityIndex);

RECORD(RollDiceResponse, Record,
    (PlayStrategyType) StrategyType,
    (Nested<DicesStateDto>) DicesState,
    (Nested<GameStateDto>) GameState,
    (Nested<CommunityChestState>) ChestState,
    (Nested<BankHeistStateDto>) BankHeistState,
    (Nested<ShutDownStateDto>) ShutDownState,
    (Nested<SpyHuntStateDto>) SpyHuntState,
    (Nested<SignedPayload<AdsPlacement>>) FortuneWheelAdsPlacement,
    (List<String>) Outputs); // the throw as the service saw it, for the log
RECORD(RollDiceRequest, PayloadRequest<RollDiceResponse>,
    (bool) DebugMode,
    (bool) TutorialMode,
    (bool) UnlimitedDices,
    (int32_t) Multiplier,
    (String) CheckPointSegmentKey,
    (Nested<EventPointsMetricsDto>) EventPoints,
    (List<SignedBooster>) ActiveBoosters,
    (List<PrepareLogicType>) PrepareOrder); // missing: the usual one

// Dice spent over a number of days.
RECORD(DicesStatsDto, Record,
    (int32_t) NumberOfDays,
    (int32_t) AbsoluteSpend,
    (int32_t) ExpectedSpend);

RECORD(DiceStatsResponse, Record, (List<DicesStatsDto>) DicesStats);
RECORD(DiceStatsRequest, PayloadRequest<DiceStatsResponse>, (List<int32_t>) RequestedPeriods);

RECORD(MultiplierSetResponse, Record, (Nested<DicesStateDto>) DicesState);
RECORD(MultiplierSetRequest, PayloadRequest<MultiplierSetResponse>,
    (int32_t) Multiplier,
    (List<SignedBooster>) ActiveBoosters);

RECORD(ChestCollectResponse, Record,
    (Nested<CommunityChestState>) ChestState,
    (Nested<DicesStateDto>) DicesState);
RECORD(ChestCollectRequest, PayloadRequest<ChestCollectResponse>);

RECORD(FortuneWheelSpinResponse, InventoryDeltaResponse, (int32_t) RewardIndex);
RECORD(FortuneWheelSpinRequest, PayloadRequest<FortuneWheelSpinResponse>);

RECORD(SegmentUpdateResponse, Record);
RECORD(SegmentUpdateRequest, PayloadRequest<SegmentUpdateResponse>, (String) SegmentKey);

}
