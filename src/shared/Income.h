#pragma once

#include "shared/Items.h"

namespace Shared {

// Other factors for a range of cities, or one fixed factor.
RECORD(SharedIncomeItemDto, Record,
    (int32_t) IndexFrom,
    (int32_t) IndexTo, // inclusive
    (int32_t) FactorA,
    (int32_t) FactorB,
    (int32_t) FactorC,
    (int32_t) FactorD,
    (float) FactorBd,
    (float) FactorCd,
    (std::optional<float>) CustomFactor);

// How prices and rewards grow from city to city.
RECORD(SharedIncomeDto, Record,
    (String) Key,
    (int32_t) FactorA,
    (int32_t) FactorB,
    (int32_t) FactorC,
    (int32_t) FactorD,
    (float) FactorBd,
    (float) FactorCd,
    (List<SharedIncomeItemDto>) OverrideItems);

RECORD(SharedIncomeScopeDto, Record, (List<SharedIncomeDto>) Items);

int64_t GetMoneyIncomeFactor(const SharedIncomeDto& income, int32_t cityIndex);
float GetDiceIncomeFactor(const SharedIncomeDto& income, int32_t cityIndex);

ItemDefinition GetMoneyIncomeItem(const SharedIncomeDto& income, int32_t cityIndex, int64_t multiplier);
ItemDefinition GetDiceIncomeItem(const SharedIncomeDto& income, int32_t cityIndex, int64_t multiplier);

// Cuts an amount down to what the player is shown: two decimals of thousands, millions, billions or
// trillions.
int64_t GetCustomFloorValue(int64_t value);

}
