#pragma once

#include "app/kit/RemoteConfig.h"

namespace Game {

// Which dice statistics describe the player to the services, and by what names. An empty name adds nothing.
RECORD(GameParamsDiceStats, Record,
    (int32_t) Period, // in days
    (String) DiceParamName,
    (String) FreeDiceParamName, // how many fewer than expected
    (String) TotalParamName);   // how many were expected

struct GameParamsConfig : Record {
    List<String> AvailableLanguages; // two letters each
    List<GameParamsDiceStats> DiceStats;
    int32_t BundlesCachingTimeout = 0; // seconds for a download; 0: as long as it takes
    int32_t MorvikSpawnDelay = 2;      // seconds until the mascot comes

    FIELDS(Record, FIELD(AvailableLanguages), FIELD(DiceStats), FIELD(BundlesCachingTimeout),
        FIELD(BundlesCachingTimeout, "BundleContentCachingTimeout", onlyRead), FIELD(MorvikSpawnDelay))
};

// What the game's designers may change for the game as a whole.
class GameParamsManager final : public Manager {
public:
    const GameParamsConfig& Config() const { return *_config; }

private:
    RemoteConfig<GameParamsConfig> _config{this, "game_params"};
};

}
