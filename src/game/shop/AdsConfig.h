#pragma once

#include "base/Record.h"

namespace Game {

RECORD(AdsUnitsGroup, Record,
    (String) GroupKey, // offers name the group by it
    (List<String>) AdUnits);

// The remote configuration "ads". How often a placement may show something stands in the kit's own
// configuration. The limits of the fallback placement also hold for all others, unless they are in the list
// that ignores it.
RECORD(AdsConfig, Record,
    (bool) IsJwtEnabled,      // the game claims the reward itself, with the token from the order
    (bool) IsChainJwtEnabled, // the same in chains of offers
    (List<AdsUnitsGroup>) RewardedAdUnitsAndroid,
    (List<AdsUnitsGroup>) RewardedAdUnitsIos, // only this build's own ones are shown
    (List<AdsUnitsGroup>) RewardedAdUnitsWebGL,
    (List<AdsUnitsGroup>) InterstitialAdUnitsAndroid,
    (List<AdsUnitsGroup>) InterstitialAdUnitsIos,
    (List<AdsUnitsGroup>) InterstitialAdUnitsWebGL,
    (bool) IsVerboseLoggingEnabled,
    (int32_t) UnlockExperience,
    (int32_t) MaxErrorEvents,       // in a run of the game; 0: any number
    (int32_t) InterstitialIdleTime, // seconds; below 1: an idle player sees none
    (int32_t) InterstitialExternalCooldown, // for the service that finds the advertisements
    (String) InterstitialFallbackPlacement,
    (String) RewardedFallbackPlacement,
    (List<String>) InterstitialFallbackIgnore,
    (List<String>) RewardedFallbackIgnore);

}
