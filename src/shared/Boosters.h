#pragma once

#include "base/Signed.h"
#include "shared/Items.h"

namespace Shared {

// A throw multiplier and the dice that a player must hold to choose it.
RECORD(DicesMultiplierDto, Record,
    (int32_t) DicesRequirement,
    (int32_t) Multiplier);

// An effect that lasts for a while, as the profile service granted it.
RECORD(Booster, Record,
    (String) BoosterId,
    (String) BoosterKey,
    (String) EventKey,
    (DateTime) StartsAt,
    (DateTime) ExpiresAt);

RECORD(CheckPointsMultiplierBooster, Booster, (double) Multiplier);
RECORD(UnlimitedDicesBooster, Booster);
RECORD(PoliceEscapeBooster, Booster);
RECORD(CardPackBooster, Booster, (double) Multiplier);
RECORD(DiceMultiplierBooster, Booster, (List<DicesMultiplierDto>) Multipliers);
RECORD(BoardMoneyBooster, Booster, (double) Multiplier);

KINDS(Booster, CheckPointsMultiplierBooster, UnlimitedDicesBooster, PoliceEscapeBooster, CardPackBooster,
    DiceMultiplierBooster, BoardMoneyBooster);

// The first active booster of a kind, or none.
template <class Kind> const Kind* FindBooster(const List<Poly<Booster>>& boosters)
{
    for (const Poly<Booster>& booster : boosters) {
        if (const Kind* found = booster.As<Kind>())
            return found;
    }
    return nullptr;
}

// A booster with the service's signature. It goes back as it came.
RECORD(SignedBooster, Record,
    (Signed<Poly<Shared::Booster>>) Booster,
    (Secret) Signature);

}
