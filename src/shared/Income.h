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

// Turns items into what the player really gets: income is money or dice. The player gets nothing for an
// income that nobody has settled, and for items that stand for something else.
struct PlayerIncome {
    const List<SharedIncomeDto>& Incomes;
    const String& MoneyKey; // where the item names none
    const String& DiceKey;
    int32_t CityIndex;

    std::optional<ItemDefinition> Resolve(const ItemDefinition& item) const;
};

// Cuts an amount down to what the player is shown: two decimals of thousands, millions, billions or
// trillions.
int64_t GetCustomFloorValue(int64_t value);

}
