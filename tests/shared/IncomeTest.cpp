/*
 * Checks how a city index turns into income and how the result is rounded. Factors come from the
 * general settings or from the first matching override. Money cuts fractions early, dice keep them
 * until an item is made.
 */
#include "shared/Income.h"

#include <gmock/gmock.h>

using namespace Shared;

TEST(Income, GrowsInStepsOrByPowers)
{
    SharedIncomeDto steps{.FactorA = 100, .FactorB = 5, .FactorC = 2, .FactorD = 3};
    // The numbers fit 100 * (5 + 2 * 7 / 3). Money drops the fraction of 14 / 3 and gets 100 * 9,
    // dice keep it.
    EXPECT_EQ(GetMoneyIncomeFactor(steps, 7), 900);
    EXPECT_FLOAT_EQ(GetDiceIncomeFactor(steps, 7), 966.6667f);
    EXPECT_EQ(GetDiceIncomeItem(steps, 7, 1), ItemDefinition(DiceItem(), 967));
    EXPECT_EQ(GetMoneyIncomeItem(steps, 7, 2), ItemDefinition(MoneyItem(), 1800));

    SharedIncomeDto powers{.FactorA = 1000, .FactorBd = 0.1f, .FactorCd = 0.5f};
    EXPECT_EQ(GetMoneyIncomeFactor(powers, 4), 2928);
    EXPECT_EQ(GetMoneyIncomeFactor(powers, 0), 0);
}

TEST(Income, TakesTheFirstOverrideThatHoldsTheCity)
{
    // Both ends of a range belong to it, so city 10 lies in both overrides and the earlier one
    // wins. Cities 4 and 12 fall back to the general factors.
    SharedIncomeDto income{.FactorA = 1,
        .FactorB = 1,
        .FactorD = 1,
        .OverrideItems = {{.IndexFrom = 5, .IndexTo = 10, .CustomFactor = 12.9f},
            {.IndexFrom = 10, .IndexTo = 11, .FactorA = 7, .FactorB = 1, .FactorD = 1}}};
    std::vector<int64_t> factors;
    for (int city : {4, 5, 10, 11, 12})
        factors.push_back(GetMoneyIncomeFactor(income, city));
    EXPECT_THAT(factors, testing::ElementsAre(1, 12, 12, 7, 1));
    EXPECT_EQ(GetDiceIncomeFactor(income, 5), 12.9f);

    // Halves go to the even neighbour.
    income.OverrideItems = {{.IndexTo = 0, .CustomFactor = 2.5f}, {.IndexTo = 1, .CustomFactor = 3.5f}};
    EXPECT_EQ(GetDiceIncomeItem(income, 0, 1).Amount, 2);
    EXPECT_EQ(GetDiceIncomeItem(income, 1, 1).Amount, 4);
}

TEST(Income, ShowsTwoDecimals)
{
    // Two decimals of the thousand, million or trillion stay: 123456 is 123.45 thousand. Cutting
    // goes downwards, so -1234 becomes -1240.
    for (auto [value, shown] : std::initializer_list<std::pair<int64_t, int64_t>>{{999, 999}, {-999, -999},
             {1234, 1230}, {123456, 123450}, {999999, 999990}, {1234567, 1230000}, {999999999, 999990000},
             {1234567890123, 1230000000000}, {-1234, -1240}, {-1230, -1230}})
        EXPECT_EQ(GetCustomFloorValue(value), shown) << value;
}
