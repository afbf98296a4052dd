/*
 * Checks when the player may be asked for a rating and that the answer is kept in the profile. A
 * local ProfileStoreService plays the server: it records the writes and gives prepared answers.
 * The limits come from the "rate_us" config, which is set before the manager is first created.
 */
#include "game/settings/RateUsManager.h"
#include "app/AppTest.h"
#include "app/PlayerModel.h"
#include "sdk/gameservices/GamesManagementService.h"
#include "sdk/profiles/ProfilesService.h"
#include "services/ProfileStoreService.h"

using namespace Game;

namespace {

struct RateUsManagerTest : AppTest {
    RateUsManagerTest()
    {
        Get<ZandorraSettings>().Test.Profiles = profiles.Url();
        SetConfig("rate_us", R"({"District":3,"DelaySeconds":0,"MaxShowCount":2,"MinStoreRating":4})");
        Get<GamesManagementService>().Init();
        Finish(Get<ProfilesService>().Init());
        Get<PlayerModel>().SetCity(3);
    }

    RateUsManager& RateUs()
    {
        // Installed on first use, and again after a restart, when the new game doesn't have it
        // yet.
        if (!game->Get<RateUsManager>())
            game->Install<RateUsManager>();
        return Get<RateUsManager>();
    }

    ProfileStoreService profiles;
};

}

TEST_F(RateUsManagerTest, AsksNowAndThenUntilThePlayerHasSaidIt)
{
    EXPECT_TRUE(Finish(RateUs().GetInfoAsync()));
    // One city below the configured district is enough to hold the question back.
    Get<PlayerModel>().SetCity(2);
    EXPECT_FALSE(RateUs().CanShow());
    Get<PlayerModel>().SetCity(3);
    EXPECT_TRUE(RateUs().CanShow());
    // The store is offered from MinStoreRating on, so 3 stars are too few and 4 are enough.
    EXPECT_FALSE(RateUs().CanShowNative(3));
    EXPECT_TRUE(RateUs().CanShowNative(4));

    RateUs().HandleMainWindowClosed();
    // Closing the main window counts as the first of two showings. The improve window is the
    // second, which uses up MaxShowCount but leaves the feature enabled.
    EXPECT_TRUE(RateUs().CanShow());
    RateUs().HandleImproveWindowResult(2, false);
    EXPECT_TRUE(RateUs().IsEnabled());
    EXPECT_FALSE(RateUs().CanShow()); // that was the second time
}

TEST_F(RateUsManagerTest, WhatWasToldInTheStoreHoldsOnAllDevices)
{
    RateUsResult result;
    RateUs().RESULT.Add(&RateUs(), [&](const RateUsResult& told) { result = told; });
    Finish(RateUs().ShowNative(5));
    EXPECT_EQ(result.Stars, 5);
    EXPECT_TRUE(result.NativeOpened);
    EXPECT_FALSE(RateUs().IsEnabled());
    // The write is sent asynchronously, so the runtime has to be stepped until it arrives.
    while (profiles.Writes().empty())
        runtime.Step();
    // The largest 32-bit time stands for an answer that is final: no later moment can make the
    // question due again.
    EXPECT_EQ(profiles.Writes()[0], R"({"set":{"data.rateus.time":2147483647,"data.rateus.count":1}})");

    // Prepared before the restart, because the profile is read again while the game starts.
    profiles.Server.Answer({200, R"({"uid":5,"data":{"rateus":{"time":2147483647,"count":1}}})"});
    Restart();
    EXPECT_FALSE(RateUs().IsEnabled());
}
