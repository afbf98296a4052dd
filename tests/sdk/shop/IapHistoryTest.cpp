/*
 * Checks the numbers that IapHistory derives from a player's orders and offers to filters as
 * special fields. Pay adds made-up orders straight to the history, SetConfig changes the remote
 * configuration, and Facts reads the resulting fields as one line of text. The same path leads on
 * to RfmService, which sorts the player into a segment by recency, count and amount of payments,
 * and to the account data kept for analytics.
 */
#include "sdk/shop/history/IapHistory.h"

#include "sdk/analytics/AnalyticsManager.h"
#include "sdk/core/CoreStorage.h"
#include "sdk/shop/ShopTest.h"
#include "sdk/shop/history/RfmService.h"
#include "services/ConfigsService.h"

using namespace ZandorraSDK;
using testing::HasSubstr;

namespace {

struct IapHistoryTest : ShopTest {
    // IapService is initialised but fetches nothing, so the history starts empty and holds just
    // what Pay adds.
    IapHistoryTest()
    {
        Restart();
        Get<ZandorraSettings>().Test.Configs = configs.Url();
        Finish(Get<RemoteConfigsService>().Init());
        Finish(Get<IapService>().Init());
    }

    // Fetches at once, so the new value is in force on return. No ApplyAb is needed, as this is a
    // common value and not one of a group.
    void SetConfig(const char* scope, const char* key, const std::string& value)
    {
        configs.AnswerWith(scope, key, value);
        Finish(Get<RemoteConfigsService>().FetchConfigs({}));
    }

    // The defaults describe an ordinary completed deposit. Without converted, the amount in usd
    // counts as it is.
    struct Deposit {
        float usd;
        int32_t daysAgo;
        ProductKeyFlags flags = ProductKeyFlags::Consumable;
        PurchaseHistoryStatus status = PurchaseHistoryStatus::Completed;
        std::optional<float> converted = {};
    };
    // Ids count on over several calls in a test: the first deposit is order 1 with the key "offer
    // 1". Members are initialised in order, so the id is raised before the key is made from it.
    void Pay(const std::vector<Deposit>& deposits)
    {
        List<IapHistoryOrder> orders;
        for (const Deposit& deposit : deposits)
            orders.push_back({.orderId = fmt::to_string(++_lastId),
                .status = deposit.status,
                .offerKey = fmt::format("offer {}", _lastId),
                .usdProduct = deposit.usd,
                .usdConverted = deposit.converted,
                .time = timer->GetCurrentUnixTimeInt() - deposit.daysAgo * 86400,
                .flags = deposit.flags});
        Get<IapHistory>().Add(orders);
    }

    // What filters are told.
    std::string Facts(std::initializer_list<const char*> names)
    {
        std::string text;
        for (const char* name : names) {
            const FieldValue* value = player().specialFields.Find(name);
            text += fmt::format("{} ", value ? JsonOf(*value).Text() : "none");
        }
        return text;
    }

    ConfigsService configs;

private:
    int32_t _lastId = 0;
};

}

TEST_F(IapHistoryTest, CountsWhatWasReallyPaid)
{
    const auto numbers = {"$ltc", "$ltv", "$ldv", "$ltm", "$imed", "$imed3p", "$ltc7d", "$ldd", "$ltvp"};
    EXPECT_EQ(Facts(numbers), "0 0.0 0.0 0.0 0.0 0.0 0 none 0.0 ");

    using enum ProductKeyFlags;
    using enum PurchaseHistoryStatus;
    Pay({{4, 2}, {1, 30}, {3, 7, Consumable, Approved}, {2, 20, Consumable, Completed, 2.5f}, // deposits
        {9, 1, RecencyIgnore}, {9, 1, Free}, {0, 1}, {9, 1, Consumable, Pending},
        {9, 1, Consumable, Cancelled}});
    // Four orders count, with 4 + 1 + 3 + 2.5 = 10.5 dollars, or 10.0 without the conversion. The
    // mean is 10.5 / 4 = 2.625, and that of the latest three is (4 + 3 + 2.5) / 3. The deposit
    // made exactly 7 days ago is already outside $ltc7d.
    EXPECT_EQ(Facts(numbers), "4 10.5 4.0 4.0 2.625 3.1666667 1 2 10.0 ");
    // Free, ignored and zero-priced orders are no deposits but still count as bought. The pending
    // and the cancelled one don't, which leaves 7 of 9.
    EXPECT_EQ(Get<IapHistory>().GetBoughtOffers()->size(), 7);
    EXPECT_EQ(Get<IapHistory>().GetPurchaseResult("4")->priceData.usdConverted, 2.5f);
    EXPECT_FALSE(Get<IapHistory>().GetPurchaseResult("8"));
    EXPECT_THAT(Get<IapHistory>().GetCompletedPurchaseResults(), testing::SizeIs(6));
    EXPECT_EQ(Get<IapHistory>().GetApprovedPurchaseResults().at(0).orderId, "3");
    EXPECT_EQ(Get<IapHistory>().GetPendingPurchaseResults().at(0).offerKey, "offer 8");

    Get<AnalyticsManager>().UPDATE_REQUIRED.Invoke();
    Get<AnalyticsManager>().ClearAccountData(); // for another player, who has paid as much
    // No number has changed since the first update, yet the cleared account data must be filled
    // again.
    Get<AnalyticsManager>().UPDATE_REQUIRED.Invoke();
    EXPECT_THAT(std::string(Get<CoreStorage>().Data().current.iapData.Text()),
        testing::StartsWith(R"({"ltc":4,"ltv":10.5,"ldv":4.0,)"));
}

TEST_F(IapHistoryTest, WeighsDepositsAsTheConfigurationSays)
{
    const auto numbers = {"$ldtr", "$imedr"};
    EXPECT_EQ(Facts(numbers), "none 0.0 ");
    Pay({{10, 9}, {30, 5}});
    EXPECT_EQ(Facts(numbers), "9 20.0 ");

    // The columns hold for up to 5 days and for more, the rows for less than 20 dollars and for more.
    SetConfig("iap", "recency",
        R"({"avg":{"ds":[5],"as":[20],"c":[[9,9],[1,0.5]]},"rec":{"ds":[5],"as":[20],"c":[[9,9],[-3,0]]}})");
    // The second rows apply: 9 - 3 = 6, and (30 * 1 + 10 * 0.5) / 2 = 17.5. The 9s in the first
    // rows would show in the result, so the row isn't picked by the 10 dollars of the single
    // deposit.
    EXPECT_EQ(Facts(numbers), "6 17.5 ");
    // The table rec has one column where its one bound calls for two, so it is ignored and 9 comes
    // back. The table avg is valid without bounds: its single weight 1 leaves the plain mean of
    // 20.
    SetConfig("iap", "recency", R"({"avg":{"ds":[],"as":[],"c":[[1]]},"rec":{"ds":[5],"as":[],"c":[[1]]}})");
    EXPECT_EQ(Facts(numbers), "9 20.0 ");
    EXPECT_THAT(Get<IapHistory>().GetDeposits(), testing::SizeIs(2));

    Get<ZandorraSettings>().AverageDepositFormula = AverageDepositFormulaKind::ExponentialSmooting;
    Pay({{99, 1, ProductKeyFlags::Ad}});
    // Smoothing goes from the oldest deposit to the latest: 0.45 * 10 + 0.55 * 30 = 21. The 99
    // dollars flagged as Ad don't enter.
    EXPECT_EQ(Facts({"$imedr"}), "21.0 ");
    SetConfig("iap", "adsf", "1.7");
    // A factor above 1 is cut to 1, so only the latest deposit, 30, remains. Unlimited, 1.7 would
    // give 44.
    EXPECT_EQ(Facts({"$imedr"}), "30.0 ");
}

TEST_F(IapHistoryTest, FindsThePlayersSegmentOfPayers)
{
    SetConfig("config", "iap_rfm_params", R"({"windowMinutes":14400,"isAverageM":true,
        "rMinutes":[{"id":1,"min":0,"max":1440},{"id":2,"min":1440,"max":2147483647}],
        "fPaymentsCount":[{"id":1,"min":0,"max":2},{"id":2,"min":2,"max":99}],
        "mAverageUsd":[{"id":1,"min":0,"max":7},{"id":2,"min":7,"max":99}]})");
    EXPECT_EQ(Facts({"$rfmid"}), "none ");
    // The value -1 matches any bucket, even for a player who has never paid.
    SetConfig(
        "config", "iap_rfm_segments", R"({"segments":[{"id":"all","priority":9,"r":[-1],"f":[-1],"m":[-1]},
        {"id":"whale","priority":1,"r":[2],"f":[2],"m":[2]}]})");
    EXPECT_EQ(Facts({"$rfmid"}), "\"all\" ");
    Pay({{4.99f, 10}, {9.99f, 1}, {99, 11}}); // the last one is too old
    // A bucket includes its min but not its max: 1 day is 1440 minutes and 2 payments reach the
    // second bucket, as does the mean of 7.49. Both segments match then, and the lower priority
    // number wins.
    EXPECT_EQ(Facts({"$rfmid"}), "\"whale\" ");
    EXPECT_EQ(Get<RfmService>().GetResult()->RfmCode(), "R2F2M2");
}

TEST_F(IapHistoryTest, SaysWhatIsWrongWithTheSegments)
{
    auto buckets = [](const char* bucket) {
        return fmt::format(
            R"({{"windowMinutes":1,"rMinutes":[{0}],"fPaymentsCount":[{0}],"mAverageUsd":[{0}]}})", bucket);
    };
    const std::string good = buckets(R"({"id":1,"min":0,"max":9})");
    SetConfig("config", "iap_rfm_params", good);
    // The missing segments have to be tested before the loop, which sets them in each round.
    Get<RfmService>().GetResult();
    EXPECT_THAT(Logged(), HasSubstr("segments config is invalid: segments config is null"));
    // Parameters are checked before segments: the first three cases have no segments either, but
    // the complaint is about the parameters. In the last case f names bucket 2, while only bucket
    // 1 exists.
    const std::tuple<std::string, const char*, const char*> cases[] = {
        {"{}", "", "params config is invalid: windowMinutes should be greater than zero"},
        {buckets(""), "", "params config is invalid: rMinutes is empty"},
        {buckets(R"({"id":1,"min":5,"max":9},{"id":2,"min":0,"max":6})"), "",
            "params config is invalid: rMinutes contains overlapping ranges"},
        {good, "", "segments config is invalid: segments is empty"},
        {good, R"({"id":"a","priority":1,"r":[1],"f":[2]})",
            "segments config is invalid: segment a has invalid f dimension"},
    };
    for (const auto& [params, segments, fault] : cases) {
        SetConfig("config", "iap_rfm_params", params);
        SetConfig("config", "iap_rfm_segments", fmt::format(R"({{"segments":[{}]}})", segments));
        Get<RfmService>().GetResult();
        EXPECT_THAT(Logged(), HasSubstr(fault));
    }
}
