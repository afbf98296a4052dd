/*
 * Evaluates JSON filters against fields that the segmentation manager gathers from the player, the
 * build and its COLLECT_FIELDS listeners.
 */
#include "app/AppTest.h"
#include "app/PlayerModel.h"
#include "app/kit/ZandorraSegmentationManager.h"

using namespace Game;

TEST_F(AppTest, FiltersKnowThePlayer)
{
    auto& segmentation = Get<ZandorraSegmentationManager>();
    segmentation.COLLECT_FIELDS.Add(
        &segmentation, [](CustomFields& fields) { fields.Put("dice", int64_t(40)); });
    Get<PlayerModel>().SetCity(3);
    App::Build().version = "2.5";

    auto isMet = [&](const char* filters) { return segmentation.CheckFilters(Json::Parse(filters)); };
    EXPECT_TRUE(isMet("{}"));
    // Version 2.5 is compared as 2 * 10000 + 5 * 100 = 20500.
    EXPECT_TRUE(isMet(
        R"({"district":3,"dice":{"$gte":40},"client_version":20500,"iap_available":0,"unvisited_days":0})"));
    EXPECT_FALSE(isMet(R"({"district":{"$gt":3}})"));
    // An unknown operator fails the filter, and so does a root that is no object.
    EXPECT_FALSE(isMet(R"({"district":{"$why":3}})"));
    EXPECT_FALSE(isMet("[]"));
}
