/*
 * Checks how a city is built, attacked, repaired and priced, and how a CityConfig is derived for a
 * city index. The fixture joins one configuration, an event bus and a CityManager, and notes the
 * IsNewUpgrade flag of each upgrade event in heard. A test that edits config must call Init again
 * for the edit to count; the bus stays connected through that.
 */
#include "shared/city/City.h"

#include <gmock/gmock.h>

using namespace Shared;
using namespace Shared::City;

namespace {

struct CityRules : testing::Test {
    CityRules()
    {
        config = {.Items = {{.Key = "tower", .UpgradePriceMultipliers = {10, 20, 40}}},
            .CityIncome = {.FactorA = 7, .FactorB = 1, .FactorD = 1},
            .CityIndex = 1,
            .RepairPriceDivider = 5};
        bus.CITY_UPGRADE.Add(
            &listener, [&](const CityUpgradeEvent& event) { heard.push_back(event.IsNewUpgrade); });
        city.SetEventBus(bus);
        city.Init(config);
    }

    CityConfig config;
    ClientEventBus bus;
    Tracked listener;
    std::vector<bool> heard;
    CityManager city;
};

}

TEST_F(CityRules, BuildLevelByLevel)
{
    // With the other factors at 1, the first level costs 7 * 10 = 70.
    EXPECT_EQ(city.GetPrice("tower"), ItemDefinition(MoneyItem(), 70));
    for (int32_t level : {1, 2, 3}) {
        CityUpgradeResult result = city.Upgrade("tower");
        EXPECT_EQ(result.Level, level);
        EXPECT_EQ(result.IsNewUpgrade, true);
    }
    EXPECT_TRUE(city.IsCompleted());
    // Three multipliers mean three levels. The refused upgrades raise no event, so heard ends with
    // three entries.
    EXPECT_EQ(city.Upgrade("tower").Status, CityItemUpgradeStatus::AlreadyMaxed);
    EXPECT_EQ(city.Upgrade("bridge").Status, CityItemUpgradeStatus::ConfigNotFound);
    EXPECT_EQ(city.GetPrice("tower"), std::nullopt);
    EXPECT_THAT(heard, testing::ElementsAre(true, true, true));
}

TEST_F(CityRules, RepairForLess)
{
    EXPECT_FALSE(city.CanAttack());
    city.Init(config, {.Items = {{.Key = "tower", .Level = 3}}});
    EXPECT_TRUE(city.Attack("tower", 77));
    EXPECT_FALSE(city.Attack("bridge", 77));
    EXPECT_EQ(city.GetState().Items[0].AttackerUserId, 77);
    // A repair costs the price of the level that was hit, divided: 7 * 40 / 5 = 56.
    EXPECT_EQ(city.GetPrice("tower"), ItemDefinition(MoneyItem(), 56));

    CityUpgradeResult result = city.Upgrade("tower");
    EXPECT_TRUE(result.WasDamaged);
    EXPECT_EQ(result.IsNewUpgrade, false);
    EXPECT_EQ(city.GetState().Items[0].AttackerUserId, std::nullopt);
}

TEST_F(CityRules, BuildOnWhereTheStateIsDamaged)
{
    // A negative level counts as nothing built, so both price and upgrade start at the first
    // level.
    city.Init(config, {.Items = {{.Key = "tower", .Level = -3}}});
    EXPECT_EQ(city.GetPrice("tower"), ItemDefinition(MoneyItem(), 70));
    EXPECT_EQ(city.Upgrade("tower").Level, 1);
}

TEST_F(CityRules, KeepFirstLevelsQuietWhenScripted)
{
    config.Items[0].UpgradePriceMultipliers = List<int32_t>::OfSize(5, 1);
    config.Predefined = CityPredefinedDto{.IgnoredCityEventsCount = 2, .IgnoredNewUpdateCount = 4};
    city.Init(config);
    // Upgrades 1 and 2 raise no event and leave the flag unset, 3 and 4 report false, and the
    // fifth, past both limits, is new again.
    for (std::optional<bool> isNew : {std::optional<bool>(), {}, {false}, {false}, {true}})
        EXPECT_EQ(city.Upgrade("tower").IsNewUpgrade, isNew);
    EXPECT_THAT(heard, testing::ElementsAre(false, false, true));
}

TEST(CityConfig, PaysMoreAtTheEndOfADistrict)
{
    // The districts are listed out of order on purpose: sorted by Index they end at 3, 3 + 4 = 7
    // and 7 + 5 = 12, and the round then repeats with 15, 19 and 24.
    CityDto city{.Districts = {{.Index = 2, .DistrictsCount = 4}, {.Index = 1, .DistrictsCount = 3},
                     {.Index = 3, .DistrictsCount = 5}},
        .Rewards = {{.IndexFrom = 1,
            .IndexTo = 24,
            .DistrictRewards = {{MoneyItem(), 1}},
            .CityRewards = {{MoneyItem(), 2}}}}};
    std::vector<int32_t> last;
    for (int32_t index = 1; index <= 24; ++index) {
        auto config = CityConfig::Get(city, {{.IndexFrom = 0, .IndexTo = 99}}, {}, {}, index);
        if (config->IsLastDistrict)
            last.push_back(index);
        // The last city of a district gets the city reward on top, 1 + 2 = 3, merged into one
        // item.
        EXPECT_EQ(config->CompleteRewards[0].Amount, config->IsLastDistrict ? 3 : 1);
    }
    EXPECT_THAT(last, testing::ElementsAre(3, 7, 12, 15, 19, 24));
    // A config needs both a reward range and an entry of the second argument that cover the index;
    // city 25 lacks the first, the next call the second.
    EXPECT_FALSE(CityConfig::Get(city, {{.IndexFrom = 0, .IndexTo = 99}}, {}, {}, 25));
    EXPECT_FALSE(CityConfig::Get(city, {}, {}, {}, 1));
}
