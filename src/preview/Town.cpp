/*
 * Changes what the player owns and announces it once the new amounts are in place.
 */
#include "preview/Town.h"

namespace Preview {

void Town::Gain(int32_t dice, int64_t money)
{
    _dice += dice;
    _money += money;
    CHANGED.Invoke();
}

void Town::Claim(int32_t span, size_t mission)
{
    auto done = _missions[span].begin() + mission;
    int32_t prize = done->dice;
    // Erased before Gain, whose CHANGED makes listeners read the list again. The prize is copied
    // first because erasing invalidates the iterator.
    _missions[span].erase(done);
    Gain(prize);
}

}
