/*
 * Asks a SampleShop directly, with no game or network in between, what player 5 may do with the
 * logics of the sample catalogue. Act, Order and Pay build the body of a request and hand it to
 * Ask, which turns a refusal into false. The tests are long sequences in which an answer depends
 * on the steps before it, so a line can't be moved or dropped without changing what later ones
 * expect.
 */
#include "sdk/requests/ServerResponse.h"
#include "sdk/shop/SampleShop.h"

#include <gmock/gmock.h>

using namespace ZandorraSDK;

namespace {

struct SampleLogicsTest : testing::Test {
    SampleLogicsTest() { shop.Restock(SampleShop::ReadCatalogue()); }

    // False: it is refused.
    bool Ask(std::string_view path, const std::string& body)
    {
        // Answer reports a refusal by throwing ErrorData. Other exceptions aren't caught, so they
        // fail the test instead of passing for a refusal.
        try {
            shop.Answer(5, path, body);
            return true;
        } catch (const ErrorData&) {
            return false;
        }
    }
    bool Act(const char* logic, const char* action, const char* data = "{}")
    {
        // The logic must be in the catalogue, because what FindLogic returns is used unchecked.
        // data goes in as it is, so it has to be valid JSON.
        std::string hash = shop.Catalogue().FindLogic(logic)->data["hash"].As<String>();
        return Ask(LogicActionRequestData::path,
            fmt::format(R"({{"key":"{}","hash":"{}","action":"{}","data":{}}})", logic, hash, action, data));
    }
    bool Order(const char* offer, const char* logic = "")
    {
        String name;
        // An order names a begun logic by the dsn in its state. If none with this key has begun,
        // the name stays empty.
        for (const SampleLogic& begun : shop.Data.Logics) {
            if (begun.logic.key == logic)
                name = begun.state["dsn"].As<String>();
        }
        return Ask(OrderRequestData::path, fmt::format(R"({{"key":"{}","lgc":["{}"]}})", offer, name));
    }
    bool Pay()
    {
        // Pays the newest order, so one must have been placed. The receipt's number is the count
        // of orders, so it changes with each new order.
        TestReceipt receipt{.Store = testStore,
            .Product = shop.Orders().back().productKey,
            .Number = fmt::to_string(shop.Orders().size())};
        return Ask(TransactionRequestData::path,
            ToJson(
                TransactionRequestData{.orderId = shop.Orders().back().orderId, .receipt = ToJson(receipt)}));
    }

    SampleShop shop;
};

}

TEST_F(SampleLogicsTest, SellsAChainsOffersOnceAndInOrder)
{
    EXPECT_TRUE(Act("endless_chain", "init", R"({"sub":"all","offers":["chain_income_3","chain_dice_60"]})"));
    EXPECT_FALSE(Act("endless_chain", "next"));
    EXPECT_FALSE(Order("chain_income_3"));
    // Not among the offers that init was given.
    EXPECT_FALSE(Order("chain_income_5", "endless_chain"));
    EXPECT_TRUE(Order("chain_income_3", "endless_chain"));
    EXPECT_FALSE(Order("chain_income_3", "endless_chain"));
    EXPECT_TRUE(Act("endless_chain", "next"));
    EXPECT_TRUE(Order("chain_dice_60", "endless_chain"));
    // Unlike chain_income_3, this offer has to be paid for before the chain goes on.
    EXPECT_FALSE(Act("endless_chain", "next"));
    EXPECT_TRUE(Pay());
    EXPECT_TRUE(Act("endless_chain", "next"));
}

TEST_F(SampleLogicsTest, PaysOnceWhatIsReached)
{
    EXPECT_TRUE(Act("task_chain", "init", R"({"sub":"all","offer":"task_income_2"})"));
    EXPECT_FALSE(Order("task_income_2", "task_chain"));
    EXPECT_FALSE(Act("task_chain", "claim", R"({"next":"task_dice_5"})"));
    shop.Report(5, 1004, 5);
    // The five visits reach the goal, but the claim must also name the task that comes next:
    // task_dice_5, not task_pack.
    EXPECT_FALSE(Act("task_chain", "claim", R"({"next":"task_pack"})"));
    EXPECT_TRUE(Act("task_chain", "claim", R"({"next":"task_dice_5"})"));
    EXPECT_FALSE(Act("task_chain", "claim", R"({"next":"task_pack"})"));

    EXPECT_TRUE(Act("progress_chain", "init", R"({"sub":"all"})"));
    EXPECT_FALSE(Act("progress_chain", "progress", R"({"claimed":0})"));
    EXPECT_TRUE(Order("progress_income_2", "progress_chain") && Order("progress_income_4", "progress_chain"));
    EXPECT_TRUE(Act("progress_chain", "progress", R"({"claimed":0})"));
    EXPECT_FALSE(Act("progress_chain", "progress", R"({"claimed":0})"));

    const char* reward = R"({"items":[{"chain":0,"progress":0}]})";
    EXPECT_TRUE(Act("pass", "init", R"({"sub":"all"})"));
    shop.Report(5, 1000, 5);
    EXPECT_FALSE(Act("pass", "claim", reward));
    EXPECT_TRUE(Order("pass", "pass") && Pay());
    EXPECT_TRUE(Act("pass", "claim", reward));
    EXPECT_FALSE(Act("pass", "claim", reward));
    EXPECT_FALSE(Act("pass", "claim", R"({"items":[{"chain":0,"progress":1}]})"));

    EXPECT_TRUE(Act("stamps", "init", R"({"sub":"all"})"));
    EXPECT_FALSE(Order("free_dice", "stamps"));
    EXPECT_TRUE(Order("dice", "stamps") && Pay());
    // Two stamps need two paid orders of dice, and so far there is one.
    EXPECT_FALSE(Act("stamps", "place", R"({"stamps":2,"claim":true})"));
    EXPECT_TRUE(Order("dice", "stamps") && Pay());
    EXPECT_TRUE(Act("stamps", "place", R"({"stamps":2,"claim":true})"));
    EXPECT_FALSE(Act("stamps", "claim"));

    std::vector<std::string> paid;
    for (const SampleOrder& order : shop.Orders()) {
        // What went through Order carries the name of a logic. The orders without keys are what
        // the four successful claims paid out, in the order of the claims.
        if (order.logicKeys.IsNull())
            paid.push_back(ToJson(order.entities));
    }
    EXPECT_THAT(paid, testing::ElementsAre(R"([{"id":"Income","num":2}])", R"([{"id":"Income","num":5}])",
                          R"([{"id":"Income","num":5}])", R"([{"id":"Dice","num":40}])"));
}

TEST_F(SampleLogicsTest, EndsWhatAnotherVersionHasBegunWithoutLeavingAWayOn)
{
    EXPECT_TRUE(Act("task_chain", "init", R"({"sub":"all","offer":"task_income_2"})"));
    EXPECT_TRUE(Act("stamps", "init", R"({"sub":"all"})"));
    shop.SetBack();
    ASSERT_EQ(shop.Data.Logics.Count(), 2);

    OfferResponseData catalogue = SampleShop::ReadCatalogue();
    // The task chain loses its offers and the stamps get a type that nobody knows. SetBack kept
    // both logics before and now drops both.
    catalogue.offers = {};
    shop.Restock(catalogue);
    shop.Data.Logics[1].logic.type = CustomLogicType(99);
    shop.SetBack();
    EXPECT_TRUE(shop.Data.Logics.empty());
}
