/*
 * Plays the server's part of a purchase against SampleShop without a network: orders, receipts and
 * limits per user. Ask turns a refusal, which the shop throws, into its code, so that a whole
 * course of requests reads as a list of numbers.
 */
#include "sdk/shop/SampleShop.h"

#include "engine/Runtime.h"
#include "sdk/requests/ServerResponse.h"

#include <gmock/gmock.h>

using namespace ZandorraSDK;

namespace {

struct SampleShopTest : testing::Test {
    SampleShopTest()
    {
        shop.Restock(FromJson<OfferResponseData>(R"({"n":1,"off":[
            {"key":"dice","pk":{"key":"dice","id":"d","flg":1}}, {"key":"card","pk":{"key":"card","id":"c","flg":1}},
            {"key":"gift","thr":3600,"thrn":2}]})"));
    }

    // The code of its refusal, or none.
    template <class Request> int32_t Ask(const Request& request, int64_t userId = 5)
    {
        try {
            shop.Answer(userId, request);
            return 0;
        } catch (const ErrorData& refusal) {
            return refusal.Code;
        }
    }
    String Order(const char* offer) { return shop.Answer(5, OrderRequestData{.offerKey = offer}).orderId; }
    static TransactionRequestData Pay(const String& orderId, const char* product, const char* number)
    {
        return {.orderId = orderId,
            .receipt = ToJson(TestReceipt{.Store = testStore, .Product = product, .Number = number})};
    }

    SampleShop shop;
};

}

TEST_F(SampleShopTest, TakesEachReceiptForOneOrderOfItsProduct)
{
    size_t granted = 0;
    shop.GRANTED.Add(&shop, [&](const SampleOrder&) { ++granted; });
    String first = Order("dice"), second = Order("dice"), card = Order("card");
    EXPECT_EQ(Ask(TransactionRequestData{.orderId = first, .receipt = "real money"}), 1);
    // The receipt is for another product than the order. A refusal doesn't use it up: the same
    // number pays for the first order below.
    EXPECT_EQ(Ask(Pay(card, "dice", "1")), 1);
    EXPECT_EQ(Ask(Pay("unknown", "dice", "1")), 1);
    EXPECT_EQ(granted, 0);

    EXPECT_EQ(Ask(Pay(first, "dice", "1")), 0);
    EXPECT_EQ(Ask(Pay(first, "dice", "1")), 0); // its answer was lost
    // Receipt 1 belongs to the first order by now. The next line is the reverse: a second receipt
    // for an order that is already paid.
    EXPECT_EQ(Ask(Pay(second, "dice", "1")), 24);
    EXPECT_EQ(Ask(Pay(first, "dice", "2")), 24);
    // Without an order id the receipt leads to the order it has paid for, and nothing is granted
    // again.
    EXPECT_EQ(Ask(Pay(nullptr, "dice", "1")), 0);
    EXPECT_EQ(granted, 1);
    // Receipt 2 was refused above and is still unused. It goes to the second order, the only one
    // for "dice" that is still open.
    EXPECT_EQ(shop.Answer(5, Pay(nullptr, "dice", "2")).orderId, second);
    EXPECT_EQ(granted, 2);
    // An order that has been granted can't be rejected any more.
    EXPECT_EQ(Ask(RejectRequestData{.orderId = first}), 1);
}

TEST_F(SampleShopTest, GivesNobodyMoreThanHeMayHave)
{
    // The clock is fixed, so the limit of two in 3600 seconds can be tested to the second.
    shop.Now = [] { return DateTime(2024, 5, 6); };
    const OrderRequestData gift{.offerKey = "gift"};
    // "gift" has no product, so the order alone uses up one of the two turns.
    EXPECT_EQ(Ask(gift) + Ask(gift), 0);
    EXPECT_EQ(Ask(gift), 1);
    // The limit is counted for each user separately.
    EXPECT_EQ(Ask(gift, 6), 0);
    shop.Now = [] { return DateTime(2024, 5, 6, 1, 0, 0); };
    // Exactly 3600 seconds later the earlier orders no longer count.
    EXPECT_EQ(Ask(gift), 0);
    EXPECT_EQ(Ask(OrderRequestData{.offerKey = "gift:golden"}), 1);
}
