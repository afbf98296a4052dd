#pragma once

#include "game/items/Reward.h"

namespace Game {

// Points that lead from one reward to the next.
struct RewardTrack {
    struct Goal {
        int64_t Points = 0; // from the beginning
        Rewards Items;
    };

    int64_t Score = 0;
    std::vector<Goal> Goals;
};

}
