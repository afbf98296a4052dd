/*
 * Follows offers that appear when the game asks for a place, stay for a limited time and are
 * remembered for each player. `Generate` sets the level and returns what was newly triggered,
 * while `Remembered` lists what is still running. The game's clock and the server's are set
 * separately, so a test that moves one has to consider the other.
 */
#include "sdk/shop/offers/TriggerOfferService.h"

#include "base/Text.h"
#include "sdk/shop/ShopTest.h"

using namespace ZandorraSDK;

namespace {

struct TriggerOfferServiceTest : ShopTest {
    TriggerOfferServiceTest()
    {
        // Without `trg`, `other` is never triggered, although it has the same place. The results
        // come in the order of `pri`, so `always` with 1 precedes `rescue` with 2.
        service.Restock({.nonce = 2, .offers = FromJson<List<Json>>(R"([
            {"key":"rescue","trg":4,"pri":2,"pla":["noDice"],"dur":600,"sch":"1.1.2000","con":[
                {"suf":"pro","fil":{"level":{"$gte":5}}}]},
            {"key":"always","trg":4,"pri":1,"pla":["noDice"],"dur":2147483647},
            {"key":"other","pla":["noDice"]}])")});
        SetServerTime(timer->Now);
        Start();
    }

    void SetServerTime(DateTime now)
    {
        // The server's clock stands still at this time until it is set again. It doesn't follow
        // `timer`.
        service.Change([now](SampleShop& shop) { shop.Now = [now] { return now; }; });
    }

    static std::string Keys(const std::vector<TriggerOfferResult>& results)
    {
        std::vector<String> keys;
        for (const TriggerOfferResult& result : results)
            keys.push_back(result.offer.ExtKey());
        return Join(keys, " ");
    }
    std::string Generate(int32_t level)
    {
        player().customFields.Put("level", level);
        return Keys(Get<TriggerOfferService>().GenerateTriggerOffers("noDice", player()));
    }
    std::string Remembered() { return Keys(Get<TriggerOfferService>().GetTriggeredOffers()); }
};

}

TEST_F(TriggerOfferServiceTest, OffersComeForAWhileAndAreRemembered)
{
    EXPECT_EQ(Remembered(), "");
    EXPECT_EQ(Generate(5), "always rescue:pro");
    // Both offers are still running, so another level triggers nothing new, and `rescue` keeps the
    // variant it came with.
    EXPECT_EQ(Generate(1), "");
    EXPECT_FALSE(Get<TriggerOfferService>().GetTriggeredOffer("other"));
    // Ten minutes are exactly the 600 seconds of `rescue`. It still counts at the moment it
    // expires and is gone a second later.
    timer->Now += TimeSpan::FromMinutes(10);
    Start();
    EXPECT_EQ(Remembered(), "always rescue:pro");
    EXPECT_EQ(Get<TriggerOfferService>().GetTriggeredOffer("rescue")->ExpireAt, timer->Now);

    timer->Now += TimeSpan::FromSeconds(1);
    EXPECT_EQ(Remembered(), "always");
    EXPECT_EQ(Generate(1), "rescue");
}

TEST_F(TriggerOfferServiceTest, ABoughtOneGoesAndEachPlayerHasHisOwn)
{
    Generate(1);
    SignIn(6);
    EXPECT_EQ(Remembered(), "");
    SignIn(5);
    auto buyRescue = [&] {
        return Finish(Get<StoreService>().Buy(Get<TriggerOfferService>().GetTriggeredOffer("rescue")->offer));
    };
    buyRescue();
    EXPECT_EQ(Remembered(), "always");
    EXPECT_EQ(Generate(1), "rescue");

    // The purchase succeeds at the server, but its answer is lost.
    SetServerTime(timer->Now + TimeSpan::FromSeconds(1));
    service.NextFault = LocalServer::Reply::HangsUp;
    EXPECT_EQ(buyRescue().status, PurchaseStatus::NoConnectionError);
    // The history brought by `Sync` tells of the purchase, and that removes the offer, though the
    // purchase itself ended with an error.
    Finish(Get<IapService>().Sync());
    EXPECT_EQ(Remembered(), "always");
}
