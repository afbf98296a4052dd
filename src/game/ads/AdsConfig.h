#pragma once

#include "base/Record.h"

namespace Game {

RECORD(AdsUnitsGroup, Record,
    (String) GroupKey, // by which offers are meant for it
    (List<String>) AdUnits);

// The remote configuration "ads". How often something may be shown stands in the kit's own, one for each place;
// of those, the fallback also counts for all places that don't ignore it.
RECORD(AdsConfig, Record,
    (bool) IsJwtEnabled,      // the game claims the reward itself, with the token that came with the order
    (bool) IsChainJwtEnabled, // the same in chains of offers
    (List<AdsUnitsGroup>) RewardedAdUnitsAndroid,
    (List<AdsUnitsGroup>) InterstitialAdUnitsAndroid,
    (bool) IsVerboseLoggingEnabled,
    (int32_t) UnlockExperience,
    (int32_t) MaxErrorEvents, // in a run of the game; 0: any number
    (int32_t) InterstitialIdleTime, // seconds; below 1: none comes to an idle player
    (String) InterstitialFallbackPlacement,
    (String) RewardedFallbackPlacement,
    (List<String>) InterstitialFallbackIgnore,
    (List<String>) RewardedFallbackIgnore);

}
