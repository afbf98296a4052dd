/*
 * Copies the active boosters out of their signed wrappers into a plain list, which is empty
 * without a source.
 */
#include "game/board/BoardFeatures.h"

namespace Game {

List<Poly<Booster>> ActiveBoosters(const IBoosters* boosters)
{
    List<Poly<Booster>> active;
    if (boosters) {
        for (const SignedBooster& booster : boosters->GetActiveBoosters())
            active.push_back(*booster.Booster);
    }
    return active;
}

}
