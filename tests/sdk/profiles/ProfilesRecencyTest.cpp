/*
 * Checks how the recency value of a paying player moves with each purchase. A test fetches a
 * matrix through the local config server, gives the service the player's analytics and adds
 * orders; the service then raises RECENCY_CHANGED, and the fixture keeps the last event as one
 * line of text in heard. The matrix cell is picked by days and by the average price of the orders.
 */
#include "sdk/gameservices/GameServicesTest.h"
#include "sdk/profiles/ProfilesRecencyService.h"
#include "services/ConfigsService.h"

using namespace ZandorraSDK;

namespace {

struct ProfilesRecencyTest : GameServicesTest {
    ProfilesRecencyTest()
    {
        settings.Test.Configs = service.Url();
        recency.RECENCY_CHANGED.Add(&recency, [this](const ProfilesRecencyData& data) {
            heard = fmt::format(
                "{} {} {} {}", data.Recency, data.TransactionId, data.DayIn, data.DayInFromLastPayment);
        });
    }

    void Fetch(const char* matrix)
    {
        // Doubled braces are how fmt writes a single brace.
        service.AnswerWith("iap", "recency", fmt::format(R"({{"rec":{}}})", matrix));
        Finish(configs.FetchConfigs({}));
    }

    ProfileAnalytics Paid() const
    {
        // Seen exactly two days ago on game day 9. An equal time of day counts one more, so today
        // is day 9 + 3 = 12, and 12 - 5 = 7 days have passed since the last order.
        return {.GameDay = 9,
            .GameDaySeen = timer->Now - TimeSpan::FromDays(2),
            .LastOrder = ProfileAnalyticsLastOrder{.Day = 5},
            .OrdersCount = 1,
            .RecencyGameDay = 3,
            .TotalUsdSum = 2};
    }

    ConfigsService service;
    ProfilesRecencyService& recency = Install<ProfilesRecencyService>();
    std::string heard;
};

}

TEST_F(ProfilesRecencyTest, FollowsPurchasesByTheMatrix)
{
    recency.SetData(Paid());
    EXPECT_EQ(heard, "7  12 7"); // as the backend says

    // The columns hold for up to 5 and up to 20 days, the rows for averages below 4 dollars and for higher
    // ones.
    Fetch(R"({"ds":[5,20],"as":[4],"c":[[1,-2,0],[10,-100,0]]})");
    recency.AddOrder({.Usd = 4, .Time = timer->Now, .TransactionId = "a"});
    EXPECT_EQ(heard, "8 a 12 0"); // 7 + 3 days - 2 for an average of 3 dollars
    // The orders now sum to 2 + 4 + 6 = 12 dollars over 3. The limit of 4 belongs to the higher
    // row, whose -100 would make the recency negative, so it stops at 0.
    recency.AddOrder({.Usd = 6, .Time = timer->Now, .TransactionId = "b"});
    EXPECT_EQ(heard, "0 b 12 0"); // 4 dollars on average are in the next row
    recency.AddOrder({.Usd = 0, .Time = timer->Now, .TransactionId = "c"});
    // An order without a price changes nothing, not even the transaction id.
    EXPECT_EQ(heard, "0 b 12 0");

    Fetch(R"({"ds":[5,20],"as":[4],"c":[[1,-2,0]]})"); // lacks a row
    // The average is still below 4, whose row exists, yet a matrix of the wrong shape isn't used
    // at all. The result is 7, as before the first matrix came.
    recency.AddOrder({.Usd = 1, .Time = timer->Now, .TransactionId = "d"});
    EXPECT_EQ(heard, "7 d 12 0");
}

TEST_F(ProfilesRecencyTest, BeginsWithTheFirstPurchase)
{
    // A list of n limits needs n + 1 cells, so without limits one cell holds for everything.
    Fetch(R"({"ds":[],"as":[],"c":[[5]]})");
    recency.SetData(ProfileAnalytics{.GameDay = 1});
    // A player without orders has no recency to report.
    EXPECT_EQ(heard, "");
    recency.AddOrder({.Usd = 4, .Time = timer->Now - TimeSpan::FromDays(3), .TransactionId = "a"});
    EXPECT_EQ(heard, "4 a 1 0");
    recency.AddOrder({.Usd = 4, .Time = timer->Now, .TransactionId = "b"});
    // The only cell adds 5 to the 4 from before.
    EXPECT_EQ(recency.GetRecency(), 9);
    recency.SetData(nullptr); // another player
    EXPECT_EQ(recency.GetRecency(), 0);
}

TEST(ProfilesRecencyCalculatorTest, CountsGameDaysAsTheBackendDoes)
{
    DateTime day(2024, 5, 6, 10, 30, 30);
    // The same time on the next day already counts 2, while a few minutes less than a day can
    // count 0 or 1.
    const std::pair<DateTime, int32_t> cases[] = {
        {DateTime(2024, 5, 5, 23, 0, 0), 0},
        {DateTime(2024, 5, 6, 23, 0, 0), 0},
        {DateTime(2024, 5, 7, 10, 30, 30), 2},
        {DateTime(2024, 5, 7, 9, 0, 0), 1},
        {DateTime(2024, 5, 7, 9, 40, 0), 0}, // hours and minutes are compared separately
        {DateTime(2024, 5, 8, 11, 0, 0), 2},
    };
    for (const auto& [now, count] : cases)
        EXPECT_EQ(ProfilesRecencyCalculator::GetGameDaysBetweenDays(now, day), count) << now.ToString();
}
