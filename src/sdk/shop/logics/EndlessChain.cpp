/*
 * Finds the position that follows in a chain, and whether an ended chain may begin anew at once.
 */
#include "sdk/shop/logics/EndlessChain.h"

namespace ZandorraSDK {

int32_t EndlessChainState::GetPositionAfter(int32_t last) const
{
    bool isThrough = count > offersKeys.Count(); // all offers were had once
    // With 5 offers and endless {2, 4}, position 4 leads to 2 in the first round; once count
    // exceeds 5, 3 does.
    bool isAtEnd = last + 1 >= (isThrough && endless.Count() == 2 ? endless[1] : offersKeys.Count());
    return isAtEnd && endless.Count() == 2 ? endless[0] : last + 1;
}

bool EndlessChainState::CanReset(const Config& config, int64_t now) const
{
    return IsEnded() && expire && *expire >= now + config.minAvailable &&
           (config.throttle || config.cooldown) && config.HasRested(generated, updated, now);
}

}
