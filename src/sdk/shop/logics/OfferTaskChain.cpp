/*
 * Tells whether the present task can be claimed and whether its state may be cleaned away.
 */
#include "sdk/shop/logics/OfferTaskChain.h"

namespace ZandorraSDK {

bool OfferTaskChainState::CanClaim() const
{
    // A task without goals counts as done.
    return !claimed && std::ranges::all_of(progress, [](const OfferTaskChainProgressState& entry) {
        return entry.progress >= entry.goal;
    });
}

bool OfferTaskChainState::CanClean(const Config& config, int64_t now) const
{
    bool isUnclaimed = CanClaim() || (done && !claimed);
    return IsOver(now, isUnclaimed) && config.HasRested(generated, updated, now);
}

}
