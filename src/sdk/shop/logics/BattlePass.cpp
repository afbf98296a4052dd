/*
 * Works out from config and state alone which rewards a pass still owes, whether it may go and how
 * far the player is. Chains are matched by index, so both lists must keep the same order.
 */
#include "sdk/shop/logics/BattlePass.h"

namespace ZandorraSDK {

const BattlePassProgress* BattlePass::FindProgress(int64_t chain, int64_t progress) const
{
    bool isThere =
        chain >= 0 && chain < chains.Count() && progress >= 0 && progress < chains[chain].progress.Count();
    // The pointer leads into this config and is valid no longer than its list of steps.
    return isThere ? &chains[chain].progress[progress] : nullptr;
}

bool BattlePassState::HasUnclaimedRewards(const Config& config) const
{
    for (size_t i = 0; i < std::min(chains.size(), config.chains.size()); ++i) {
        auto isReached = [&](const BattlePassProgress& step) { return step.points <= points; };
        size_t reached = std::ranges::count_if(config.chains[i].progress, isReached);
        // With 25 points, steps at 10, 20 and 30 make two reached; one claimed place then leaves a
        // reward open.
        if (!chains[i].locked && reached != chains[i].claimed.size())
            return true;
    }
    return false;
}

bool BattlePassState::CanClean(const Config& config, int64_t now) const
{
    return IsOver(now, HasUnclaimedRewards(config)) && config.GetLifetime(now);
}

size_t BattlePassState::GetStage() const
{
    size_t claimed = 0;
    for (const BattlePassChainState& chain : chains)
        claimed += chain.claimed.size();
    return claimed;
}

}
