/*
 * Returns fixed settings for a city: its districts, rewards and upgrade prices by range of
 * indices, predefined values and the factors of the income. Each function builds its value anew
 * from constants. Ranges include both ends: one from 4 to 4 stands for the single index 4.
 */
#include "shared/samples/CityTestData.h"

namespace Shared::Samples {

using namespace City;

static List<ItemDefinition> IncomeAndDice(int64_t income, int64_t dice)
{
    return {{IncomeItem(), income}, {DiceItem(), dice}};
}

CityDto CityTestData::GetCityData()
{
    // The two reward ranges meet at 10 and 11, and the second runs up to INT32_MAX, so every index
    // from 1 on finds its rewards.
    return {.Key = "default",
        .Districts = {{.Key = "LasVegas", .Index = 1, .DistrictsCount = 3},
            {.Key = "NightCity", .Index = 2, .DistrictsCount = 5},
            {.Key = "Rome", .Index = 3, .DistrictsCount = 7},
            {.Key = "Tokio", .Index = 4, .DistrictsCount = 9}},
        .Rewards = {{.IndexFrom = 1,
                        .IndexTo = 10,
                        .DistrictRewards = IncomeAndDice(3, 30),
                        .CityRewards = IncomeAndDice(700, 7000)},
            {.IndexFrom = 11,
                .IndexTo = INT32_MAX,
                .DistrictRewards = IncomeAndDice(5, 50),
                .CityRewards = IncomeAndDice(800, 8000)}}};
}

List<CityUpgradeDto> CityTestData::GetUpgradeData()
{
    // Items and prices per item grow together: three of each, then four, then five. The order
    // matters, since index 4 lies in both the second range and the third: a search from the front
    // meets the one with four items first, while 6 fits only the third.
    return {
        {.IndexFrom = 1,
            .IndexTo = 2,
            .UpgradeItems = {{.Key = "Tarvono_1", .UpgradePriceMultipliers = {10, 20, 40}},
                {.Key = "Tarvono_2", .UpgradePriceMultipliers = {15, 25, 45}},
                {.Key = "Tarvono_3", .UpgradePriceMultipliers = {20, 30, 50}}},
            .RepairPriceDivider = 5},
        {.IndexFrom = 3,
            .IndexTo = 5,
            .UpgradeItems = {{.Key = "Tarvono_1", .UpgradePriceMultipliers = {10, 20, 40, 70}},
                {.Key = "Tarvono_2", .UpgradePriceMultipliers = {15, 25, 45, 80}},
                {.Key = "Tarvono_3", .UpgradePriceMultipliers = {20, 30, 50, 90}},
                {.Key = "Tarvono_4", .UpgradePriceMultipliers = {25, 35, 55, 100}}},
            .RepairPriceDivider = 5},
        {.IndexFrom = 3, // after the range before, which comes first
            .IndexTo = 999,
            .UpgradeItems = {{.Key = "Tarvono_1", .UpgradePriceMultipliers = {10, 20, 40, 70, 90}},
                {.Key = "Tarvono_2", .UpgradePriceMultipliers = {15, 25, 45, 80, 100}},
                {.Key = "Tarvono_3", .UpgradePriceMultipliers = {20, 30, 50, 90, 110}},
                {.Key = "Tarvono_4", .UpgradePriceMultipliers = {25, 35, 55, 100, 120}},
                {.Key = "Tarvono_5", .UpgradePriceMultipliers = {30, 40, 60, 110, 130}}},
            .RepairPriceDivider = 5},
    };
}

List<CityPredefinedDto> CityTestData::GetPredefinedData()
{
    return {{.CityIndex = 1, .IgnoredCityEventsCount = 0, .IgnoredNewUpdateCount = 3}};
}

SharedIncomeDto CityTestData::GetSharedIncome()
{
    // Index 3 and those from 5 on lie in no override, which leaves them the plain factors; 1, 2
    // and 4 have their own.
    return {.FactorA = 1000,
        .FactorB = 1,
        .FactorC = 1,
        .FactorD = 10,
        .OverrideItems = {
            {.IndexFrom = 1, .IndexTo = 2, .FactorA = 10000, .FactorB = 2, .FactorC = 2, .FactorD = 2},
            {.IndexFrom = 4, .IndexTo = 4, .FactorA = 20000, .FactorB = 3, .FactorC = 3, .FactorD = 3}}};
}

}
