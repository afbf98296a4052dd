/*
 * Works out how much money or dice a city yields and turns income items into such amounts. A
 * city's factor comes from the first override range that holds it, or else from the income's own
 * factors, either by steps or by powers. It is multiplied by the item's amount, and the product is
 * then cut to a round figure.
 */
#include "shared/Income.h"

#include "base/Find.h"
#include "base/Numbers.h"
#include "shared/Numbers.h"

namespace Shared {

namespace {

const SharedIncomeItemDto* FindOverride(const SharedIncomeDto& income, int32_t cityIndex)
{
    return FindFirst(income.OverrideItems, [&](const SharedIncomeItemDto& item) {
        return item.IndexFrom <= cityIndex && cityIndex <= item.IndexTo;
    });
}

// Without steps the factor grows by powers.
template <class Factors> double GetPower(const Factors& factors, int32_t cityIndex)
{
    // The sum stays a float before it is widened, so its rounding is part of the result. With
    // FactorBd 0.5, FactorA 100 and FactorCd 1, city 2 gives 2.25 * 100 * 2 = 450.
    float growth = factors.FactorBd + 1;
    return std::pow(static_cast<double>(growth), cityIndex) * factors.FactorA *
           std::pow(static_cast<double>(cityIndex), static_cast<double>(factors.FactorCd));
}

template <class Factors> int64_t GetMoneyFactor(const Factors& factors, int32_t cityIndex)
{
    if (factors.FactorD <= 0)
        return Truncate<int64_t>(RoundToEven(GetPower(factors, cityIndex)));

    // Whole steps: FactorD 5 puts city 12 in step 2, so A 100, B 10 and C 3 give 100 * (2 * 3 +
    // 10) = 1600. The dice version keeps the fraction, 2.4, and gets 1720.
    int64_t step = cityIndex / factors.FactorD;
    return factors.FactorA * (step * factors.FactorC + factors.FactorB);
}

template <class Factors> float GetDiceFactor(const Factors& factors, int32_t cityIndex)
{
    if (factors.FactorD <= 0)
        return static_cast<float>(GetPower(factors, cityIndex));

    float step = static_cast<float>(cityIndex) / static_cast<float>(factors.FactorD);
    return (step * static_cast<float>(factors.FactorC) + static_cast<float>(factors.FactorB)) *
           static_cast<float>(factors.FactorA);
}

}

int64_t GetMoneyIncomeFactor(const SharedIncomeDto& income, int32_t cityIndex)
{
    const SharedIncomeItemDto* item = FindOverride(income, cityIndex);
    if (!item)
        return GetMoneyFactor(income, cityIndex);
    return item->CustomFactor ? Truncate<int64_t>(*item->CustomFactor) : GetMoneyFactor(*item, cityIndex);
}

float GetDiceIncomeFactor(const SharedIncomeDto& income, int32_t cityIndex)
{
    const SharedIncomeItemDto* item = FindOverride(income, cityIndex);
    if (!item)
        return GetDiceFactor(income, cityIndex);
    return item->CustomFactor ? *item->CustomFactor : GetDiceFactor(*item, cityIndex);
}

ItemDefinition GetMoneyIncomeItem(const SharedIncomeDto& income, int32_t cityIndex, int64_t multiplier)
{
    return {MoneyItem(), GetCustomFloorValue(multiplier * GetMoneyIncomeFactor(income, cityIndex))};
}

ItemDefinition GetDiceIncomeItem(const SharedIncomeDto& income, int32_t cityIndex, int64_t multiplier)
{
    // Rounded after the multiplication: 0.4 * 10 gives 4 dice, where rounding the factor first
    // would give none.
    float amount = GetDiceIncomeFactor(income, cityIndex) * static_cast<float>(multiplier);
    return {DiceItem(), GetCustomFloorValue(Truncate<int64_t>(RoundToEven(amount)))};
}

std::optional<ItemDefinition> PlayerIncome::Resolve(const ItemDefinition& item) const
{
    ItemType type = GetItemType(item.Template);
    if (type == ItemType::Empty || type == ItemType::FreeUpgrade || type == ItemType::FortuneWheel)
        return {};
    if (type == ItemType::DiceIncome) {
        const SharedIncomeDto* income = FindBy(Incomes, &SharedIncomeDto::Key, DiceKey);
        return income ? std::optional(GetDiceIncomeItem(*income, CityIndex, item.Amount)) : std::nullopt;
    }
    if (const auto* money = item.Template.As<IncomeItemTemplate>()) {
        const SharedIncomeDto* income = FindBy(Incomes, &SharedIncomeDto::Key, money->IncomeKey);
        // An income key that matches no entry falls back to the one in MoneyKey.
        if (!income)
            income = FindBy(Incomes, &SharedIncomeDto::Key, MoneyKey);
        return income ? std::optional(GetMoneyIncomeItem(*income, CityIndex, item.Amount)) : std::nullopt;
    }
    return item;
}

int64_t GetCustomFloorValue(int64_t value)
{
    constexpr int64_t thousand = 1000;
    constexpr int64_t largestUnit = thousand * thousand * thousand * thousand;

    int64_t unit = 1;
    while (unit < largestUnit && std::abs(value / thousand) >= unit)
        unit *= thousand;
    // Below 1000 the step would be 1 / 100 = 0, and the modulo would fail.
    if (unit == 1)
        return value;

    int64_t step = unit / 100;
    // 1,234,567 has unit 1,000,000 and step 10,000, so 4,567 is cut and 1,230,000 remains.
    // Negative amounts go down as well: -1,234,567 becomes -1,240,000.
    int64_t rest = value % step;
    return value - (rest < 0 ? rest + step : rest);
}

}
