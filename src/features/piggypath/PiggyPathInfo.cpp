/*
 * Turns a battle pass into the steps of a piggy path, tells which prizes can be taken and where
 * the pig stands. It also remembers how many points the player has already seen.
 */
#include "features/piggypath/PiggyPathInfo.h"

#include "framework/preferences/PlayerPrefsFile.h"

namespace Game {

PiggyPathInfo::PiggyPathInfo(const BattlePassInfo& pass) : Key(pass.Key), Points(pass.State->points)
{
    // Without a chain the path has no steps. GetReady is then empty, while IsAllTaken is true.
    if (pass.Config->chains.empty() || pass.State->chains.empty())
        return;
    const BattlePassChain& chain = pass.Config->chains[0];
    const BattlePassChainState& state = pass.State->chains[0];
    OfferKey = chain.offerKey;
    IsLocked = state.locked;
    // The size of Steps before the push is the index of the step being added, by which the claimed
    // ones are looked up.
    for (const BattlePassProgress& step : chain.progress)
        Steps.push_back({step.points, step.rewards, state.claimed.Contains(std::ssize(Steps))});
}

std::vector<size_t> PiggyPathInfo::GetReady() const
{
    std::vector<size_t> ready;
    for (size_t i = 0; i < Steps.size(); ++i) {
        // Without any points nothing is ready, not even a step that costs 0.
        if (Points > 0 && Points >= Steps[i].Points && !Steps[i].IsTaken)
            ready.push_back(i);
    }
    return ready;
}

bool PiggyPathInfo::IsAllTaken() const
{
    return std::ranges::all_of(Steps, &PiggyPathStep::IsTaken);
}

float PiggyPathInfo::GetPlace(int32_t points) const
{
    constexpr float distance = 0.36f; // from a stone to where the pig stops
    int32_t last = 0;
    for (size_t i = 0; i < Steps.size(); ++i) {
        int32_t next = Steps[i].Points;
        // With steps at 10 and 20, 15 points give 0 + 0.36 + 0.28 * 0.5 = 0.5, halfway between the
        // stones 0 and 1.
        if (points < next)
            return float(i) - 1 + distance + (1 - 2 * distance) * float(points - last) / float(next - last);
        last = next;
    }
    return float(Steps.size()) - 1;
}

RECORD(SavedBattlePassProgress, Record, (String) Key, (int32_t) Progress, (std::optional<int64_t>) Expire);

int32_t GetSeenPoints(PlayerPrefsFile& prefs, const BattlePassInfo& pass)
{
    auto seen = prefs.Get<SavedBattlePassProgress>("BattlePass_" + pass.Key);
    // A path that returns under the same key with another expiry starts from 0 again.
    bool isOfThisOne = seen.Key == pass.Key && seen.Expire == pass.State->expire;
    return isOfThisOne ? std::min(seen.Progress, pass.State->points) : 0;
}

void SetSeenPoints(PlayerPrefsFile& prefs, const BattlePassInfo& pass, int32_t points)
{
    prefs.SetAsync("BattlePass_" + pass.Key,
        SavedBattlePassProgress{.Key = pass.Key, .Progress = points, .Expire = pass.State->expire});
}

}
