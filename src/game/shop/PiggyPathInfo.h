#pragma once

#include "sdk/shop/logics/BattlePass.h"

namespace Game {

struct PiggyPathStep {
    int32_t Points = 0; // from the beginning
    List<Entity> Prize;
    bool IsTaken = false;
};

// A pass as the player walks it: its first chain is a path with a prize on each stone. What he has reached is
// his when he has bought the pass, and takes it.
struct PiggyPathInfo {
    PiggyPathInfo() = default;
    explicit PiggyPathInfo(const BattlePassInfo& pass);

    String Key;
    String OfferKey; // of what unlocks it
    bool IsLocked = false;
    int32_t Points = 0;
    std::vector<PiggyPathStep> Steps;

    std::vector<size_t> GetReady() const; // the steps that are reached and not taken
    bool CanCollect() const { return !IsLocked && !GetReady().empty(); }
    bool IsAllTaken() const;

    // Where so many points lead, in steps from the first stone. Nobody stops on a stone: he waits beside it.
    float GetPlace(int32_t points) const;
};

}
