/*
 * Plays through a chain, where buying one offer brings up the next. `Tap` names just the chain,
 * and the service picks the offer at the present position, which `Present` reads back. The tests
 * check the sequence, the time it is open, and that lost answers or lost power neither skip an
 * offer nor grant one twice.
 */
#include "sdk/shop/logics/ChainOfferService.h"

#include "base/Text.h"
#include "sdk/shop/logics/OfferLogicsTest.h"

using namespace ZandorraSDK;
using Reply = LocalServer::Reply;

namespace {

// The chain comes on Sundays and Wednesdays.
struct ChainOfferServiceTest : OfferLogicsTest, testing::WithParamInterface<bool> {
    ChainOfferServiceTest()
    {
        // A Sunday at midnight, when the chain begins.
        timer->Now = DateTime(2024, 1, 7, 0, 0, 0, DateKind::Utc);
        Wait({});
    }

    ChainOfferService& Chains() { return Get<ChainOfferService>(); }

    std::string Present()
    {
        auto infos = Chains().GetInfos("MainScreen");
        return infos.empty() ? "" : std::string(infos[0].Offers.at(infos[0].State->position).Key());
    }
    Task<PurchaseResult> Tap()
    {
        Recorder::Next("store.buy", {});
        return Chains().Buy("endless_chain");
    }

    // After the first two offers, the next three repeat. The ninth is `chain_income_5`, so a tenth
    // would be `chain_dice_10`.
    const std::vector<std::string> order{"chain_income_3", "chain_dice_60", "chain_income_5", "chain_dice_10",
        "chain_dice_150", "chain_income_5", "chain_dice_10", "chain_dice_150", "chain_income_5"};
};
using ChainWithServerTest = ChainOfferServiceTest;

INSTANTIATE_TEST_SUITE_P(Chain, ChainOfferServiceTest, testing::Bool(),
    [](const auto& test) { return test.param ? "WithAServer" : "WithoutANetwork"; });

}

TEST_P(ChainOfferServiceTest, SellsOneOfferAfterAnotherUntilItsTimeIsOver)
{
    hasServer = GetParam();
    Play<ChainOfferService>();
    for (const std::string& offer : order) {
        EXPECT_EQ(Present(), offer);
        EXPECT_EQ(Finish(Tap()).status, PurchaseStatus::Success);
    }
    EXPECT_EQ(Granted(), order);

    Finish(Get<KitFiles>().WriteOut());
    LosePower();
    // Exactly one day later, on Monday at midnight, the chain is still there, at its tenth offer.
    // One second more ends it. Two days after that it is Wednesday, and it starts again from the
    // first offer.
    Wait(TimeSpan::FromDays(1));
    Play<ChainOfferService>();
    EXPECT_EQ(Present(), "chain_dice_10");
    Wait(TimeSpan::FromSeconds(1));
    ComeBy<ChainOfferService>();
    EXPECT_EQ(Present(), "");
    Wait(TimeSpan::FromDays(2));
    ComeBy<ChainOfferService>();
    EXPECT_EQ(Present(), order[0]);
}

TEST_F(ChainWithServerTest, NeitherSkipsNorRepeatsAnOfferWhateverIsLost)
{
    Play<ChainOfferService>();
    // Buys one offer of the chain after the other, and taps as often as that takes. `happen` prepares a fault
    // for one of the requests.
    auto buy = [&](const char* mishap, const std::function<void(int32_t request)>& happen) {
        // The number says which request after the tap is hit, so each step of a purchase gets its
        // turn.
        for (int32_t request = 0; request < 5; ++request) {
            std::vector<std::string> expected = Granted();
            std::string offer = Present();
            // Without this check, an absent chain would keep the loop below running, since nothing
            // would change what is present.
            ASSERT_NE(offer, "");
            expected.push_back(offer);
            happen(request);
            while (Present() == offer) {
                // A pending purchase is asked about again after a while. Tapping before it is
                // settled would meet the same order.
                if (Finish(Tap()).status == PurchaseStatus::Pending)
                    game->runtime.Step(60);
                StepUntil([&] { return !Get<StoreService>().HasPendingPurchase(); });
            }
            // A purchase may need fewer requests than `request`, and a fault left unused would hit
            // the next round.
            service.NextFault = Reply::None;
            EXPECT_EQ(Granted(), expected) << mishap << " at request " << request;
        }
    };
    buy("an answer is lost", [&](int32_t request) { Spoil(Reply::HangsUp, request); });
    buy("the power goes", [&](int32_t request) {
        size_t asked = service.Server.Requests().size();
        auto purchase = Tap();
        // With `request` 0 the power goes at the first request after the tap, with 1 at the
        // second. A purchase that needs fewer is done before, and the power goes then.
        StepUntil([&] { return purchase.IsDone() || service.Server.Requests().size() > asked + request; });
        LosePower();
        Play<ChainOfferService>();
    });
}
