#include "engine/services/Store.h"

#include "engine/Runtime.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/services/Recorder.h"

#include <gmock/gmock.h>

namespace Engine {

using testing::ElementsAre;

struct Customer : Tracked, StoreListener {
    void OnStoreReady() override
    {
        seen.push_back("ready");
        Think();
    }
    void OnStoreFailed(StoreFailure reason, const std::string& message) override
    {
        seen.push_back(NameOf(reason) + ": " + message);
    }
    PaymentState OnPaid(const StoreProduct& product) override
    {
        seen.push_back("paid " + product.id);
        receipts.push_back(product.receipt);
        Think();
        return PaymentState::Pending;
    }
    void OnPaymentFailed(const StoreProduct& product, PaymentFailure reason, const std::string&) override
    {
        seen.push_back(product.id + " " + NameOf(reason));
    }
    void OnPaymentDeferred(const StoreProduct& product) override { seen.push_back("deferred " + product.id); }

    void Think() const
    {
        if (isConfused)
            throw std::runtime_error("what is this?");
    }

    std::vector<std::string> seen;
    std::vector<std::string> receipts;
    bool isConfused = false;
};

struct StoreTest : testing::Test {
    StoreTest() { Start(); }

    // As after the program was closed or killed.
    void Start()
    {
        runtime.reset();
        runtime = std::make_unique<Runtime>(RuntimeOptions{.manual = true, .root = root.path});
        customer.seen.clear();
        Store::Initialize(
            {{"dice", ProductType::Consumable}, {"pass", ProductType::Subscription}}, &customer);
        runtime->Step();
    }

    TemporaryRoot root;
    std::unique_ptr<Runtime> runtime;
    Customer customer;
};

TEST_F(StoreTest, UnconfirmedPaymentComesBackAfterEveryStart)
{
    Store::Buy("dice", "order 1");
    EXPECT_THAT(customer.seen, ElementsAre("ready"));
    runtime->Step();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "paid dice"));

    Start();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "paid dice"));
    EXPECT_EQ(customer.receipts[0], customer.receipts[1]);
    Store::Buy("dice", "order 2");
    runtime->Step();
    EXPECT_EQ(customer.seen.back(), "dice ExistingPurchasePending");

    Store::Confirm("dice");
    Start();
    EXPECT_THAT(customer.seen, ElementsAre("ready"));
}

TEST_F(StoreTest, OneBadPaymentHoldsUpNoOther)
{
    ExpectError("what is this?");
    ExpectError("the unconfirmed payments can't be read");
    Store::Buy("dice", "");
    Store::Buy("pass", "");
    runtime->Step();
    customer.isConfused = true;
    Start();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "paid dice", "paid pass"));

    Files::Write(Files::EnginePath() + "/unconfirmed-payments", "[{");
    Start();
    Store::Buy("dice", "");
    runtime->Step();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "paid dice"));
}

TEST_F(StoreTest, PaymentThatCannotBeKeptFails)
{
    Files::CreateFolder(Files::EnginePath() + "/unconfirmed-payments"); // in the way
    Store::Buy("dice", "");
    runtime->Step();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "dice Unknown"));
}

TEST_F(StoreTest, FailsAsTheScriptSays)
{
    Recorder::Next("store.buy", {ServiceAnswer::Failure, int32_t(PaymentFailure::UserCancelled)});
    Recorder::Next("store.buy", {ServiceAnswer::Silence});
    Store::Buy("dice", "");
    Store::Buy("pass", "");
    Store::Buy("unknown", "");
    for (int i = 0; i < 3; ++i)
        runtime->Step();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "dice UserCancelled"));

    Recorder::Next("store.initialize", {ServiceAnswer::Failure, 1, "no products"});
    Store::Initialize({}, &customer);
    runtime->Step();
    EXPECT_EQ(customer.seen.back(), "NoProductsAvailable: no products");
}

}
