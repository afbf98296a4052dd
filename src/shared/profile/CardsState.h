#pragma once

#include "shared/Random.h"

namespace Shared::Profile {

RECORD(CardsSafeState, Record,
    (int64_t) StarsCount,
    (Map<String, int64_t>) Cooldown,   // by safe: its end in unix seconds
    (Map<String, int32_t>) OpenCount); // by safe

RECORD(CardsItemState, Record,
    (String) CardKey,
    (int32_t) Count);

RECORD(CollectionCompleteState, Record,
    (int32_t) CompleteCount,
    (bool) IntroRewardClaimed,
    (bool) CollectionRewardClaimed,
    (Map<String, bool>) SetRewardClaimed);

// Packs in a row without a new card.
RECORD(CardsAdaptiveState, Record,
    (int32_t) PaidPacksCounter,
    (int32_t) FreePacksCounter);

// The player's cards of one collection.
RECORD(CardsState, Record,
    (Nested<RandomState>) Random,
    (String) SegmentKey,
    (String) CollectionRootKey,
    (CardsSafeState) Safe,
    (List<CardsItemState>) Cards,
    (CollectionCompleteState) Complete,
    (int64_t) StartedAt, // unix seconds
    (int64_t) FinishAt,
    (CardsAdaptiveState) Adaptive);

}
