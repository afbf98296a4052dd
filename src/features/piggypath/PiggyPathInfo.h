#pragma once

#include "sdk/shop/logics/BattlePass.h"

namespace ZandorraSDK {
class PlayerPrefsFile;
}

namespace Game {

struct PiggyPathStep {
    int32_t Points = 0; // from the beginning of the path
    List<Entity> Prize;
    bool IsTaken = false;
};

// A pass as a path: on each stone lies a prize of its first chain. The player can take the prizes that are
// reached after buying the pass.
struct PiggyPathInfo {
    PiggyPathInfo() = default;
    explicit PiggyPathInfo(const BattlePassInfo& pass);

    String Key;
    String OfferKey; // the offer that unlocks the path
    bool IsLocked = false;
    int32_t Points = 0;
    std::vector<PiggyPathStep> Steps;

    std::vector<size_t> GetReady() const; // the steps that are reached and not taken
    bool CanCollect() const { return !IsLocked && !GetReady().empty(); }
    bool IsAllTaken() const;

    // Returns how far the points lead, in steps from the first stone. The pig stops beside a stone, not on
    // it.
    float GetPlace(int32_t points) const;
};

// How far the player has seen the path, which the device remembers.
int32_t GetSeenPoints(PlayerPrefsFile& prefs, const BattlePassInfo& pass);
void SetSeenPoints(PlayerPrefsFile& prefs, const BattlePassInfo& pass, int32_t points);

}
