/*
 * Takes purchases from the order through the store's payment to the granted entities, and
 * interrupts them on the way with failures, odd server answers and lost power. The tests script
 * both sides beforehand: `Recorder::Next` sets how the store will answer, `service.Server.Answer`
 * how the server will. The order of these calls matters, because an answer queued too early meets
 * the wrong request. Results are read from the purchase task while the game runs, and from
 * `restored` when a purchase ends without its caller. `Granted()` and `Orders()` keep growing
 * through restarts, so the tests compare with running totals.
 */
#include "sdk/shop/ShopTest.h"

#include "engine/services/Recorder.h"
#include "sdk/shop/IapLocalStorage.h"
#include "sdk/shop/history/IapHistory.h"
#include "sdk/shop/logics/OfferProgressChain.h"

using namespace ZandorraSDK;
using testing::ElementsAre;
using testing::HasSubstr;

// --- With a server or without a network

struct PurchaseTest : ShopTest, testing::WithParamInterface<bool> {
    PurchaseTest() { hasServer = GetParam(); }
};
INSTANTIATE_TEST_SUITE_P(Shop, PurchaseTest, testing::Bool(),
    [](const auto& test) { return test.param ? "WithAServer" : "WithoutANetwork"; });

TEST_P(PurchaseTest, LeadsAPlayerThroughIt)
{
    ASSERT_TRUE(Start().IsSucceed());
    // Returns what the shop shows at a level, with prices. It leaves that level set on the player,
    // so the purchases below are made at level 5.
    auto shelf = [&](int32_t level) {
        player().customFields.Put("level", level);
        std::string text;
        for (const Offer& offer : Get<OfferService>().GetOffers("shop", player()))
            text += fmt::format("{} {} ", offer.ExtKey(), Get<StoreService>().GetLocalPrice(offer).amount);
        return text;
    };
    EXPECT_EQ(shelf(1), "gift 0 dice 4.99 ");
    EXPECT_EQ(shelf(5), "gift 0 dice:pro 4.99 card 0.99 ");

    PurchaseResult gift = Finish(Buy("gift"));
    EXPECT_EQ(gift.status, PurchaseStatus::Success);
    EXPECT_EQ(gift.entities[0].count, 10);
    // A free gift can be taken once. Its state then blocks the next attempt before there is an
    // order, hence `GetOrderIdError` and not a store error.
    EXPECT_EQ(Get<OfferService>().GetOfferState(Find("gift")).status, OfferStatus::NotAvaialble);
    EXPECT_EQ(Finish(Buy("gift")).status, PurchaseStatus::GetOrderIdError);

    // No store answer is queued here, so the store asks its question and a button has to be
    // pressed. Pressing is tried again after every step, because the button doesn't exist until
    // the order has come.
    auto buyAndPress = [&](const char* button) {
        auto purchase = Buy("dice");
        StepUntil([&] { // the order comes from a server, then the question opens
            game->player.Steps();
            return game->player.Press(button);
        });
        return Finish(purchase);
    };
    EXPECT_EQ(buyAndPress("CANCEL").storeFailureReason, PaymentFailure::UserCancelled);
    // A queued answer replaces the question, so this purchase ends without a press.
    Recorder::Next("store.buy", {ServiceAnswer::Failure, int32_t(PaymentFailure::PaymentDeclined)});
    EXPECT_EQ(Finish(Buy("dice")).storeFailureReason, PaymentFailure::PaymentDeclined);
    PurchaseResult dice = buyAndPress("BUY");
    EXPECT_EQ(dice.status, PurchaseStatus::Success);
    // The level is still 5, so the variant `dice:pro` is bought and gives 150. A player without a
    // level gets 100 for the same key.
    EXPECT_EQ(dice.entities[0].count, 150);
    EXPECT_TRUE(dice.isTest);

    EXPECT_THAT(Granted(), ElementsAre("gift", "dice"));
    // Two things were granted, but the gift cost nothing, and the cancelled and the declined
    // purchase brought no money. One deposit remains.
    EXPECT_EQ(Get<IapHistory>().GetStats().depositCount, 1);
    EXPECT_FALSE(Get<StoreService>().HasPendingPurchase());
}

// Cuts the power at six moments of a purchase, from its start to the confirmation at the store.
// After the restart, a paid purchase must have been granted exactly once and an unpaid one not at
// all, and the next purchase must work as usual.
TEST_P(PurchaseTest, GrantsWhatIsPaidOnceWheneverThePowerGoes)
{
    // The file may exist without a payment in it. Two characters are as much as an empty JSON list
    // takes, so a longer text is needed to count as a payment.
    auto hasUnconfirmed = [] {
        std::string file = Files::EnginePath() + "/unconfirmed-payments";
        return Files::Exists(file) && Files::Read(file).size() > 2;
    };
    auto wasAsked = [](const char* operation) {
        return std::ranges::count(Recorder::Calls(), operation, &ServiceCall::operation) > 0;
    };
    ASSERT_TRUE(Start().IsSucceed());
    // Totals over all rounds. The conditions below hold them by reference, so both must be up to
    // date when a round begins, or a moment would seem reached too early.
    size_t orders = 0, granted = 0;
    const std::pair<const char*, std::function<bool()>> moments[] = {
        {"at once", [] { return true; }},
        {"once the server has the order", [&] { return Orders().size() > orders; }},
        {"once the store is asked", [&] { return wasAsked("store.buy"); }},
        {"once it is paid", hasUnconfirmed},
        {"once it is granted", [&] { return Granted().size() > granted; }},
        {"once the store is told", [&] { return wasAsked("store.confirm"); }},
    };
    for (const auto& [name, isReached] : moments) {
        Recorder::Next("store.buy", {});
        auto purchase = Buy("dice");
        StepUntil(isReached);
        // Both facts have to be read before the power goes. A payment may have left the file
        // already because it was granted, so either sign counts as paid.
        bool isPaid = hasUnconfirmed() || Granted().size() > granted;
        bool isTold = purchase.IsDone();
        LosePower();

        EXPECT_TRUE(Start().IsSucceed()) << name;
        // Waits for both the pending order and the payment on the disk to be settled. Counting
        // earlier could miss a grant that is still under way.
        StepUntil([&] { return !Get<StoreService>().HasPendingPurchase() && !hasUnconfirmed(); });
        granted += isPaid;
        EXPECT_EQ(Granted().size(), granted) << name;
        // The bool becomes a size of 0 or 1. One restored purchase is reported if money was paid
        // and the caller hadn't got his result. If the task was done before the power went, a
        // report would tell the player twice.
        EXPECT_THAT(restored, testing::SizeIs(isPaid && !isTold)) << name;
        restored.clear();

        // A second purchase of the same product shows that the interrupted one left nothing behind
        // that blocks it.
        Recorder::Next("store.buy", {});
        EXPECT_EQ(Finish(Buy("dice")).status, PurchaseStatus::Success) << name;
        EXPECT_EQ(Granted().size(), ++granted) << name;
        // Taken after the second purchase, so that the next round waits for an order of its own.
        orders = Orders().size();
        LosePower();
        Start();
    }
}

// The payment is on the disk when the power goes, and the catalogue loaded afterwards lacks the
// offer. What was paid must still be granted, so granting can't depend on finding the offer in the
// present catalogue.
TEST_P(PurchaseTest, GrantsWhatIsPaidThoughTheShopSellsItNoMore)
{
    ASSERT_TRUE(Start().IsSucceed());
    Recorder::Next("store.buy", {});
    auto purchase = Buy("dice");
    std::string file = Files::EnginePath() + "/unconfirmed-payments";
    StepUntil([&] { return Files::Exists(file); });
    LosePower();

    // Must happen between the loss of power and the start, since the start is what loads the new
    // catalogue.
    catalogue = {.nonce = 2, .offers = {catalogue.offers[1], catalogue.offers[2]}};
    service.Restock(catalogue);
    ASSERT_TRUE(Start().IsSucceed());
    StepUntil([&] { return !restored.empty(); });
    EXPECT_THAT(restored, ElementsAre("Success"));
    EXPECT_THAT(Granted(), ElementsAre("dice"));
}

// --- With a server, which may do anything

struct StoreServiceTest : ShopTest {
    using Reply = LocalServer::Reply;

    // Buys an offer. The server answers the order as usual, but the payment's receipt with `reply`.
    PurchaseResult BuyUntilResolved(const char* key, const Reply& reply)
    {
        // The count is taken before the purchase begins. Waiting until it grows makes sure that
        // the order request has had its usual answer, so `reply` is left for the next request,
        // which carries the receipt.
        size_t orders = Orders().size();
        Recorder::Next("store.buy", {});
        auto purchase = Buy(key);
        StepUntil([&] { return Orders().size() > orders; });
        service.Server.Answer(reply);
        return Finish(purchase);
    }
};

// A damaged answer may cost the game some offers or logics for one session, but it must not be
// kept as if it were the whole catalogue.
TEST_F(StoreServiceTest, WhatWasDamagedInACatalogueIsBackAtTheNextStart)
{
    catalogue.customLogicDatas = {Json::Parse(R"({"typ":11,"key":"chain","dat":{"con":[{"key":"all"}]}})")};
    const std::function<void(OfferResponseData & damaged)> damages[] = {
        [](OfferResponseData& damaged) { damaged.offers[1] = Json::Parse("7"); },
        [](OfferResponseData& damaged) { damaged.offers = {}; },
        [](OfferResponseData& damaged) {
            damaged.customLogicDatas = {Json::Parse(R"({"typ":11,"key":"chain","dat":{"con":[7]}})")};
        },
    };
    // Counts offers and chain logics together, so a loss in either shows. The whole catalogue
    // makes 4, the chain included.
    auto countAll = [this] {
        const OfferCatalogue& present = Get<OfferService>().GetCatalogue();
        return present.Count() + present.GetLogics<OfferLogic<OfferProgressChain>>().Count();
    };
    for (const auto& damage : damages) {
        // Each round needs a catalogue that the game hasn't seen. The damaged copy made below
        // carries the same nonce as the whole one, so an equal nonce alone must not stop the
        // second start from loading it again.
        ++catalogue.nonce;
        service.Restock(catalogue);
        OfferResponseData damaged = catalogue;
        damage(damaged);
        // The path reserves this answer for the catalogue request, whatever else is asked during
        // the start.
        service.Server.Answer({.body = ToJson(damaged), .path = "/v1/offers"});
        Start();
        EXPECT_LT(countAll(), 4);
        Start();
        EXPECT_EQ(countAll(), 4);
    }
}

TEST_F(StoreServiceTest, EndsEveryPurchaseWithItsReason)
{
    ASSERT_TRUE(Start().IsSucceed());
    using enum PurchaseStatus;
    // An error with a code is the shop's refusal of the order. A bare 500, a text that isn't JSON,
    // an empty one or a broken connection tell nothing about the order, and count as no
    // connection.
    const std::pair<Reply, PurchaseStatus> orders[] = {
        {{400, R"({"code":5,"msg":"no"})"}, GetOrderIdError},
        {{500}, NoConnectionError},
        {{200, "<html>"}, NoConnectionError},
        {{200, ""}, NoConnectionError},
        {{.fault = Reply::HangsUp}, NoConnectionError},
    };
    for (const auto& [reply, status] : orders) {
        service.Server.Answer(reply);
        EXPECT_EQ(Finish(Buy("dice")).status, status) << reply.body;
        Finish(Get<IapService>().Sync()); // it looks whether there is an order after all
    }
    EXPECT_THAT(Granted(), testing::IsEmpty());

    // These answers to a receipt are final, so nothing stays pending. The player is number 5: an
    // order that comes back with `uid` 6 belongs to somebody else and ends as `UserChanged`.
    const std::pair<Reply, PurchaseStatus> resolves[] = {
        {{400, R"({"code":24})"}, DuplicateTransactionId},
        {{400, R"({"code":7})"}, ValidationFailed},
        {{200, R"({"id":"a","uid":6,"st":2})"}, UserChanged},
        {{200, R"({"id":"a","uid":5,"st":3})"}, PurchaseCancelled},
    };
    for (const auto& [reply, status] : resolves) {
        EXPECT_EQ(BuyUntilResolved("dice", reply).status, status) << reply.body;
        EXPECT_FALSE(Get<StoreService>().HasPendingPurchase());
    }
    EXPECT_EQ(Get<IapHistory>().GetStats().depositCount, 0);
}

// A payment whose answer is unclear stays pending. It blocks its own product, since a second
// purchase might charge twice, but no other product.
TEST_F(StoreServiceTest, WhatIsPendingBlocksNoOtherPurchaseAndEndsLater)
{
    ASSERT_TRUE(Start().IsSucceed());
    auto buyAnother = [&] {
        Recorder::Next("store.buy", {});
        return Finish(Buy("card")).status;
    };
    // None of these settles the payment. Code 7 is final with status 400, as the test above shows,
    // but with 401 the order stays pending.
    for (const Reply& reply :
        {Reply{500}, {200, ""}, {200, "<html>"}, {401, R"({"code":7})"}, {.fault = Reply::HangsUp}}) {
        EXPECT_EQ(BuyUntilResolved("dice", reply).status, PurchaseStatus::Pending);
        EXPECT_EQ(Finish(Buy("dice")).status, PurchaseStatus::DuplicateProductError);
        EXPECT_EQ(buyAnother(), PurchaseStatus::Success);
        // A minute of game time lets the store service ask about the pending order again. This
        // time the server answers as usual, and the purchase is reported through `restored`, as
        // its task has ended already.
        game->runtime.Step(60);
        StepUntil([&] { return !restored.empty(); });
        EXPECT_THAT(std::exchange(restored, {}), ElementsAre("Success"));
    }

    // The server waits for the money, and its history tells when that has come.
    auto buyLate = [&] {
        // The right player and a readable answer, but `st` is 1 and not 2, so the order stays
        // pending instead of succeeding.
        const char* answer = R"({"uid":5,"st":1,"id":"late"})";
        EXPECT_EQ(BuyUntilResolved("dice", {200, answer}).status, PurchaseStatus::Pending);
        EXPECT_EQ(buyAnother(), PurchaseStatus::Success);
    };
    buyLate();
    // The history lists the order with `st` 2. That alone completes the pending purchase, without
    // another request for its receipt.
    service.Server.Answer({200, R"({"n":99,"ord":[{"id":"late","off":"dice","st":2,"uss":4.99}]})"});
    EXPECT_TRUE(Finish(Get<IapService>().Sync()).IsSucceed());
    EXPECT_THAT(std::exchange(restored, {}), ElementsAre("Success"));

    // The power goes when the history is written and the order is not.
    buyLate();
    Finish(Get<KitFiles>().WriteOut());
    LosePower();
    Start();
    EXPECT_THAT(std::exchange(restored, {}), ElementsAre("Success"));
    EXPECT_FALSE(Get<StoreService>().HasPendingPurchase());

    // The power fails when the completed order is on the disk, but the history isn't.
    Finish(Get<KitFiles>().WriteOut());
    std::string file = Files::PersistentPath() + "/zandorra/iap-history-test.data";
    std::string history = Files::Read(file);
    int32_t deposits = Get<IapHistory>().GetStats().depositCount;
    EXPECT_EQ(buyAnother(), PurchaseStatus::Success);
    Finish(Get<KitFiles>().WriteOut());
    // Puts the older history back after everything is written. The disk now holds a completed
    // order that its history doesn't know.
    Files::Write(file, history);
    LosePower();
    Start();
    // The missing deposit is added from the order, once. The player has seen this purchase
    // succeed, so it isn't reported again.
    EXPECT_EQ(Get<IapHistory>().GetStats().depositCount, deposits + 1);
    EXPECT_THAT(restored, testing::IsEmpty());
}

TEST_F(StoreServiceTest, WhoWaitsForAPendingPurchaseMayAskAgain)
{
    ASSERT_TRUE(Start().IsSucceed());
    PurchaseResult pending = BuyUntilResolved("dice", {500});
    // `Retry` hands the result to its caller, so `restored` stays empty. Once settled, the order
    // is no longer known as pending, and a second `Retry` finds nothing.
    PurchaseResult result = Finish(Get<StoreService>().Retry(pending.orderId));
    EXPECT_EQ(result.status, PurchaseStatus::Success);
    EXPECT_EQ(result.entities.at(0).count, 100);
    EXPECT_THAT(restored, testing::IsEmpty());
    EXPECT_EQ(Finish(Get<StoreService>().Retry(pending.orderId)).status, PurchaseStatus::OrderNotFound);
}

// Two offers may have the same product of the store.
TEST_F(StoreServiceTest, ALatePaymentBuysWhatItWasMeantFor)
{
    // `cards` has a key of its own but the store's product `dice`. A payment that names just the
    // product therefore fits both offers, and the service has to find the order it was meant for.
    catalogue.offers.push_back(Json::Parse(R"({"key":"cards","pla":["shop"],"ent":[{"id":"Card","num":1}],
        "pk":{"key":"dice","id":"dice","$":4.99,"flg":1}})"));
    service.Restock(catalogue);
    ASSERT_TRUE(Start().IsSucceed());
    // Starts a payment that the store never answers. It returns as soon as the store has been
    // asked, with the purchase still open.
    auto beginToPay = [&](const char* key) {
        size_t calls = Recorder::Calls().size();
        Recorder::Next("store.buy", {ServiceAnswer::Silence});
        auto purchase = Buy(key);
        StepUntil([&] { return Recorder::Calls().size() > calls; });
        return purchase;
    };
    auto beginAndLosePower = [&](const char* key) {
        beginToPay(key);
        LosePower();
        Start();
    };
    // The order for `dice` is left open by the lost power, and the one for `cards` is cancelled.
    // The payment that then arrives without an order id can belong to `dice` alone.
    beginAndLosePower("dice");
    Recorder::Next("store.buy", {ServiceAnswer::Failure, int32_t(PaymentFailure::UserCancelled)});
    EXPECT_EQ(Finish(Buy("cards")).status, PurchaseStatus::StoreError);
    Engine::Store::Approve("dice", ""); // a store may forget the order
    StepUntil([&] { return !restored.empty(); });
    EXPECT_THAT(Granted(), ElementsAre("dice"));

    // The other way round: an old order for `dice` is open, but the payment answers the present
    // purchase and must buy `cards`. No backup order may be left over, or a later payment could be
    // matched with it.
    beginAndLosePower("dice");
    Recorder::Next("store.buy", {});
    EXPECT_EQ(Finish(Buy("cards")).status, PurchaseStatus::Success);
    EXPECT_THAT(Granted(), ElementsAre("dice", "cards"));
    EXPECT_TRUE(Get<IapLocalStorage>().Data().backupOrders.empty());

    // The first payment is approved while the player makes a second one.
    auto first = beginToPay("dice");
    std::string orderId = Orders().back().orderId;
    Engine::Store::Defer("dice", orderId);
    EXPECT_EQ(Finish(first).status, PurchaseStatus::Pending);
    // The deferred order has to reach the disk before the power goes. Otherwise the restarted game
    // wouldn't know what the first payment was for.
    Finish(Get<KitFiles>().WriteOut());
    LosePower();
    Start();
    restored.clear();
    Recorder::Next("store.buy", {ServiceAnswer::Silence});
    auto second = Buy("cards");
    StepUntil([&] { return Get<StoreService>().HasPendingPurchase(); });
    // Both orders are open for the same product now, so the order id decides. The first approval
    // grants `dice` and leaves the second purchase waiting for its own.
    Engine::Store::Approve("dice", orderId);
    StepUntil([&] { return !restored.empty(); });
    EXPECT_THAT(Granted(), ElementsAre("dice", "cards", "dice"));
    Engine::Store::Approve("dice", Orders().back().orderId);
    EXPECT_EQ(Finish(second).entities[0].id, "Card");
}

TEST_F(StoreServiceTest, TellsTheServerOnceWhatWasNotPaid)
{
    ASSERT_TRUE(Start().IsSucceed());
    auto rejects = [&] {
        return std::ranges::count(service.Server.Requests(), "/v1/reject", &LocalServer::Request::path);
    };
    // Grows with each case by the requests it should cause: 1, 2, 4 and finally 6.
    int64_t expected = 0;
    // Only an answer from the shop itself is final. A missing page without an error code counts as a lost
    // answer.
    const std::pair<Reply, int64_t> cases[] = {
        {{200, "{}"}, 1},
        {{400, R"({"code":1})"}, 1},
        {{404}, 2},
        {{500}, 2},
    };
    for (const auto& [reply, times] : cases) {
        size_t orders = Orders().size();
        Recorder::Next("store.buy", {ServiceAnswer::Failure, int32_t(PaymentFailure::UserCancelled)});
        auto purchase = Buy("dice");
        StepUntil([&] { return Orders().size() > orders; });
        // Queued when the order exists, so it answers the rejection and not the order.
        service.Server.Answer(reply);
        EXPECT_EQ(Finish(purchase).status, PurchaseStatus::StoreError);
        // The first rejection goes out at once. The purchase that follows shows that an unanswered
        // rejection holds nothing up, and the minute after it gives the game time to repeat the
        // rejection where needed.
        StepUntil([&] { return rejects() == expected + 1; });
        Recorder::Next("store.buy", {});
        EXPECT_EQ(Finish(Buy("dice")).status, PurchaseStatus::Success) << reply.status;
        expected += times;
        game->runtime.Step(60);
        StepUntil([&] { return rejects() == expected; });
    }
    // Another minute and another purchase bring no further rejection: each has been answered for
    // good.
    game->runtime.Step(60);
    Finish(Buy("gift"));
    EXPECT_EQ(rejects(), expected);
}

TEST_F(StoreServiceTest, TellsWhatIsBought)
{
    ASSERT_TRUE(Start().IsSucceed());
    // Listeners get the list by reference and may add keys to it. `stamps` therefore follows
    // `chain`, which the caller passes below.
    Get<StoreService>().ORDERING.Add(
        &Get<StoreService>(), [](const Offer&, List<String>& logicKeys) { logicKeys.push_back("stamps"); });
    Offer offer = Find("dice:pro");
    Recorder::Next("store.buy", {});
    Finish(Get<StoreService>().Buy(offer, {2}, Json::Parse(R"({"from":"shop"})"), {"chain"}));

    auto requests = service.Server.Requests();
    // The receipt is the last request and the order the one before it, so nothing else may be sent
    // between them.
    EXPECT_EQ(requests[requests.size() - 2].body,
        R"({"key":"dice:pro","met":{"from":"shop"},"slo":[2],"non":"a","pp":1,"loc":"en","lgc":["chain","stamps"]})");
    EXPECT_THAT(requests.back().body, HasSubstr(R"("cur":"USD","amo":4.99,"pp":1})"));
    // `Text()` gives the raw JSON, so the quotes belong to the expected value.
    EXPECT_EQ(Orders()[0].metaData["from"].Text(), "\"shop\"");
    EXPECT_THAT(analytics->Events.back(), HasSubstr(R"("OfferExtKey":"dice:pro")"));
}

TEST_F(StoreServiceTest, HearsWhatElseTheStoreSays)
{
    ASSERT_TRUE(Start().IsSucceed());
    auto count = [](const char* operation) {
        return std::ranges::count(Recorder::Calls(), operation, &ServiceCall::operation);
    };
    std::string deferred;
    Get<StoreService>().DEFERRED_PURCHASE.Add(
        &Get<StoreService>(), [&](const String& offerKey) { deferred = offerKey; });
    Recorder::Next("store.buy", {ServiceAnswer::Silence});
    auto purchase = Buy("card");
    StepUntil([&] { return count("store.buy") == 1; });
    // The listener is called during `Defer`, as no step lies between this call and the check. The
    // waiting purchase ends as pending on a later step.
    Engine::Store::Defer("card", "");
    EXPECT_EQ(deferred, "card");
    EXPECT_EQ(Finish(purchase).status, PurchaseStatus::Pending);

    // The store doesn't know a product that it has listed, so its list is loaded anew.
    Recorder::Next("store.buy", {ServiceAnswer::Failure, int32_t(PaymentFailure::ProductUnavailable)});
    EXPECT_EQ(Finish(Buy("dice")).storeFailureReason, PaymentFailure::ProductUnavailable);
    // The first initialization belongs to the start, the second is the reload.
    StepUntil([&] { return count("store.initialize") == 2; });
}

// These operations are needed by other games only.
TEST_F(StoreServiceTest, CanPayOrdersFromElsewhereAndBeginAnew)
{
    ASSERT_TRUE(Start().IsSucceed());
    auto& store = Get<StoreService>();
    String orderId;
    // Makes the order at the server for player 5, past the game. `Buy` with an order id pays this
    // order, so the result must carry the same id.
    service.Change(
        [&](SampleShop& shop) { orderId = shop.Answer(5, OrderRequestData{.offerKey = "dice"}).orderId; });
    Recorder::Next("store.buy", {});
    EXPECT_EQ(Finish(store.Buy(orderId, "dice")).orderId, orderId);
    EXPECT_THAT(Granted(), ElementsAre("dice"));

    Recorder::Next("store.restore", {ServiceAnswer::Failure});
    EXPECT_FALSE(Finish(store.RestoreTransactions()));
    store.LogProducts();
    EXPECT_THAT(Logged(), HasSubstr("$4.99"));

    // `ClearCache` asks the shop for everything anew, and the game decides how often pending orders are
    // looked at.
    auto count = [&](const char* path) {
        return std::ranges::count(service.Server.Requests(), path, &LocalServer::Request::path);
    };
    int64_t offers = count("/v1/offers");
    Get<IapService>().ClearCache();
    StepUntil(
        [&] { return count("/v1/offers") == offers + 1 && Get<IapHistory>().GetStats().depositCount == 1; });
    EXPECT_THAT(service.Server.Requests().back().body, HasSubstr(R"("n":0)"));
    BuyUntilResolved("dice", {500});
    // The other tests step a whole minute before a pending order is looked at again. With an
    // interval of 5, waiting is enough.
    store.SetUpdateInterval(5);
    StepUntil([&] { return !restored.empty(); });
}
