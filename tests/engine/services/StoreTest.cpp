/*
 * Plays purchases through Store with scripted answers and checks what the listener hears.
 * Recorder::Next queues an answer, Store::Buy uses it, and a step of the runtime brings the result
 * to Customer, which writes it down as text. The temporary root outlives the runtime, so a second
 * Start on the same root shows which unconfirmed payments were kept on disk. Errors that are part
 * of a test are announced with ExpectError before they happen.
 */
#include "engine/services/Store.h"

#include "engine/Runtime.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/services/Recorder.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/EventSystem.h"

#include <gmock/gmock.h>

namespace Engine {

using testing::ElementsAre;
using testing::IsSupersetOf;

// Writes down each call as a line of text, so that a test can compare both the content and the
// order of what was heard.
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
        // The payment is noted before Think may throw, so even a confused customer shows that it
        // was told.
        seen.push_back("paid " + product.id);
        receipts.push_back(product.receipt);
        Think();
        // Pending leaves the payment unconfirmed; it is offered again after each start until
        // Store::Confirm is called.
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
        // The old runtime has to be gone first. Assigning the new one directly would construct it
        // while the old one is still alive.
        runtime.reset();
        runtime = std::make_unique<Runtime>(RuntimeOptions{.manual = true, .root = root.path});
        // The receipts are kept on purpose, so that those from before and after a start can be
        // compared.
        customer.seen.clear();
        Store::Initialize(
            {{"dice", ProductType::Consumable}, {"pass", ProductType::Subscription}}, &customer);
        // This step delivers "ready" and then the payments left over from an earlier start.
        runtime->Step();
    }

    // Buys a product. The stand-in for the store accepts at once, without asking the player.
    static void Buy(const char* id)
    {
        // The answer must be queued before the purchase. Without one, the store asks the player in
        // a window, as in AsksThePlayerFirst.
        Recorder::Next("store.buy", {});
        Store::Buy(id, "order");
    }

    // Declared before the runtime and therefore destroyed after it, so the folder is there as long
    // as the runtime may use it.
    TemporaryRoot root;
    std::unique_ptr<Runtime> runtime;
    Customer customer;
};

TEST_F(StoreTest, AsksThePlayerFirst)
{
    SceneObject::Create("events")->Add<EventSystem>();
    TestDriver player(*runtime);
    Store::Offer({.id = "dice", .price = "4.99", .priceText = "$4.99"});
    Store::Initialize({{"dice", ProductType::Consumable}}, &customer);
    player.Steps(2);
    Store::Describe("dice", "100 dice");
    auto answer = [&](const char* button) {
        Store::Buy("dice", "order");
        // The buttons take no press right after the window appears: 40 steps are enough, while the
        // 10 steps at the end of this test are too few.
        player.Steps(40);
        EXPECT_THAT(player.VisibleTexts(),
            IsSupersetOf({"$4.99", "100 dice", "This is a test store. No money is taken."}));
        // Writes a picture of the window if the environment names a file for it. Both answers use
        // the same path.
        if (const char* file = std::getenv("PICTURE"))
            player.WritePng(file);
        EXPECT_TRUE(player.Press(button));
        player.Steps(2);
        EXPECT_THAT(player.VisibleTexts(), testing::IsEmpty());
        return customer.seen.back();
    };
    EXPECT_EQ(answer("CANCEL"), "dice UserCancelled");
    EXPECT_EQ(answer("BUY"), "paid dice");
    auto receipt = FromJson<TestReceipt>(customer.receipts.back());
    EXPECT_EQ(receipt.Store + " " + receipt.Product, "Test dice");
    EXPECT_FALSE(receipt.Number.empty());

    Store::Buy("dice", "order");
    player.Steps(10);
    EXPECT_FALSE(player.Press("BUY")); // by a tap that was meant for what lay there
}

TEST_F(StoreTest, UnconfirmedPaymentComesBackAfterEveryStart)
{
    Buy("dice");
    // The result doesn't arrive inside Buy, but with the next step.
    EXPECT_THAT(customer.seen, ElementsAre("ready"));
    runtime->Step();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "paid dice"));

    Start();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "paid dice"));
    // The same purchase comes back with the same receipt, so a listener can recognise it.
    EXPECT_EQ(customer.receipts[0], customer.receipts[1]);
    // The scripted answer would accept, but the first payment for dice is still unconfirmed and
    // blocks a second one.
    Buy("dice");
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
    Buy("dice");
    Buy("pass");
    runtime->Step();
    // From here on the customer throws in OnStoreReady and in OnPaid. All three entries must still
    // appear, so an error in one call may not stop the next.
    customer.isConfused = true;
    Start();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "paid dice", "paid pass"));

    // Broken JSON. The start reports it and goes on with no old payments, which is why dice can be
    // bought again below.
    Files::Write(Files::EnginePath() + "/unconfirmed-payments", "[{");
    Start();
    Buy("dice");
    runtime->Step();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "paid dice"));
}

TEST_F(StoreTest, PaymentThatCannotBeKeptFails)
{
    // A folder in place of the file, which therefore can't be written.
    Files::CreateFolder(Files::EnginePath() + "/unconfirmed-payments");
    // The store accepts, but a payment that can't be written down could not come back after a
    // start, so it is reported as failed instead of paid.
    Buy("dice");
    runtime->Step();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "dice Unknown"));
}

TEST_F(StoreTest, PaymentThatCannotBeConfirmedComesBack)
{
    Buy("dice");
    runtime->Step();
    // The folder isn't empty, so it can't simply be replaced by a file. Confirming fails to write,
    // while the list saved by the purchase stays readable.
    Files::CreateFolder(Files::EnginePath() + "/unconfirmed-payments.unfinished/in the way");
    ExpectError("payment for dice comes back with the next start");
    Store::Confirm("dice");
    Start();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "paid dice"));
}

TEST_F(StoreTest, FailsAsTheScriptSays)
{
    // Answers are used up in order: dice gets the failure and pass gets silence. Nothing is heard
    // of the third product, which was not among those given to Initialize.
    Recorder::Next("store.buy", {ServiceAnswer::Failure, int32_t(PaymentFailure::UserCancelled)});
    Recorder::Next("store.buy", {ServiceAnswer::Silence});
    for (const char* id : {"dice", "pass", "unknown"})
        Store::Buy(id, "order");
    for (int i = 0; i < 3; ++i)
        runtime->Step();
    EXPECT_THAT(customer.seen, ElementsAre("ready", "dice UserCancelled"));

    // The number 1 reaches the listener as NoProductsAvailable, together with the message from the
    // script.
    Recorder::Next("store.initialize", {ServiceAnswer::Failure, 1, "no products"});
    Store::Initialize({}, &customer);
    runtime->Step();
    EXPECT_EQ(customer.seen.back(), "NoProductsAvailable: no products");
}

}
