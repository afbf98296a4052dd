/*
 * Runs the sample data through the real managers, so that data and rules are known to fit
 * together. Cities are upgraded until nothing has a price, then the profile's experience, chests
 * and check points are filled. Each manager needs Init before anything else is asked of it.
 */
#include "shared/samples/CityTestData.h"
#include "shared/samples/ProfileTestData.h"

#include <gtest/gtest.h>

using namespace Shared;
using namespace Shared::Samples;

TEST(Samples, PlayACityToItsEnd)
{
    // One manager serves all cities, so Init must also clear the progress of the city before.
    City::CityManager city;
    for (int32_t index = 1; index < 40; ++index) {
        auto config = City::CityConfig::Get(CityTestData::GetCityData(), CityTestData::GetUpgradeData(),
            CityTestData::GetPredefinedData(), CityTestData::GetSharedIncome(), index);
        ASSERT_TRUE(config);
        city.Init(*config);
        for (const City::CityUpgradeItemDto& item : config->Items) {
            // An item without a price is fully upgraded, which ends the loop. Upgrade must
            // therefore move the level on each time.
            while (auto price = city.GetPrice(item.Key)) {
                EXPECT_GT(price->Amount, 0);
                city.Upgrade(item.Key);
            }
        }
        EXPECT_TRUE(city.IsCompleted());
        EXPECT_EQ(city.GetCompleteRewards().Count(), 2);
    }
}

TEST(Samples, FillAProfile)
{
    Profile::ProfileExperienceManager experience;
    experience.Init(ProfileExperienceTestData::GetData());
    experience.SetExperience(6000);
    EXPECT_EQ(experience.GetState().Items.Count(), 10);

    Profile::ChestManager chests;
    chests.Init(ChestTestData::GetChestScope().Items);
    EXPECT_EQ(chests.TryOpenChest("test")->size(), 3);

    Profile::CheckPointsManager checkPoints;
    checkPoints.Init(
        {.CheckPoints = CheckPointsTestData::GetCheckPoints(), .Targets = CheckPointsTestData::GetTargets()});
    // The points come first, since they decide which targets can be completed: 940 reach
    // "Test_3_4" but not "Test_3_9".
    checkPoints.AddPoints(940);
    EXPECT_EQ(checkPoints.GetTargetGroup()->TargetGroup, 4);
    EXPECT_TRUE(checkPoints.TryComplete("Test_3_4"));
    EXPECT_FALSE(checkPoints.TryComplete("Test_3_9"));
}
