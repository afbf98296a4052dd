/*
 * Checks when an advertisement may be shown at a place called "hall". Fetch loads the configs from
 * a local server, AddImpression records a show, Wait moves the clock, and Ask returns the verdict
 * with the unit behind it. Limits per day and per session, a pause between shows, the age of the
 * account and filters all take part. Impressions are counted for the place and not for a single
 * unit.
 */
#include "sdk/remoteconfigs/AdvertisingConfigService.h"

#include "sdk/gameservices/GameServicesTest.h"
#include "services/ConfigsService.h"

using namespace ZandorraSDK;
using enum AdvertisingAvailabilityStatus;
using testing::ElementsAre;

namespace {

struct AdvertisingConfigServiceTest : GameServicesTest {
    AdvertisingConfigServiceTest()
    {
        settings.Test.Configs = service.Url();
        // The account is 4 days and 23 hours old, just past the 4 days that the configs demand.
        account->CreateTime = int32_t(timer->GetCurrentUnixTimeInt()) - 5 * 86400 + 3600;
    }

    // Fetches the advertisements that may be shown in "hall".
    void Fetch(const std::string& value)
    {
        service.AnswerWith("admonetization", "hall", value);
        Finish(configs.FetchConfigs({}));
    }

    // The unit is named after its daily limit, so a test can tell which config decided. Text in
    // more goes behind the mediation list and must begin with a comma.
    static std::string Config(int32_t perDay, int32_t perSession, const char* more = "")
    {
        return fmt::format(R"({{"adunit":"u{0}","settings":{{"xday":4,"cooldown":10,"imp_per_day":{0},
            "imp_per_session":{1}}},"mediation":[{{"mediator":"A","ratio":3}},{{"mediator":"B","ratio":1}},
            {{"mediator":"C","ratio":0}}]{2}}})",
            perDay, perSession, more);
    }

    AdvertisingAvailabilityResult Ask(AdvertisingConfigService* asked = nullptr)
    {
        return (asked ? asked : &ads)->IsAdvertisingAvailable("hall", configs.GetDefaultCheckContext());
    }

    void Wait(int64_t seconds) { timer->Now += TimeSpan::FromSeconds(double(seconds)); }

    ConfigsService service;
    AdvertisingConfigService& ads = Install<AdvertisingConfigService>();
};

}

TEST_F(AdvertisingConfigServiceTest, KeepsToTheLimits)
{
    EXPECT_FALSE(ads.HasAdvertisingConfig("hall"));
    EXPECT_EQ(Ask().status, NotAvailable);

    Fetch(Config(3, 4));
    EXPECT_TRUE(ads.HasAdvertisingConfig("hall"));
    EXPECT_EQ(Ask().status, Available);
    // C has a ratio of 0 and is left out.
    EXPECT_THAT(Ask().unit.mediatorPriority, ElementsAre("A", "B"));

    ads.AddImpression("hall", "A");
    Wait(300);
    EXPECT_EQ(Ask().status, Cooldown);
    // The cooldown of 10 is in minutes: 600 - 300 seconds remain.
    EXPECT_EQ(Ask().unit.secondsLeft, 300);
    EXPECT_EQ(Ask().unit.impressionsPerDayLeft, 2);
    ads.AddImpression("hall", "A");
    Wait(600);
    EXPECT_EQ(Ask().status, Available);
    // A has had both shows, more than its share of three in four, so B comes first.
    EXPECT_THAT(Ask().unit.mediatorPriority, ElementsAre("B", "A"));

    ads.AddImpression("hall", "B");
    // Exactly a day after the first show, which still counts, so three of three are used. One
    // second later it no longer does.
    Wait(86400 - 900);
    EXPECT_EQ(Ask().status, NotAvailable);
    Wait(1);
    EXPECT_EQ(Ask().status, Available);

    ads.AddImpression("hall", "B");
    Wait(2 * 86400);
    EXPECT_EQ(Ask().status, NotAvailable); // four in this session
    // A new service begins a new session, so the limit of four is free again.
    auto& again = Install<AdvertisingConfigService>();
    EXPECT_EQ(Ask(&again).status, Available);
    EXPECT_THAT(Ask(&again).unit.mediatorPriority, ElementsAre("A", "B"));
}

TEST_F(AdvertisingConfigServiceTest, LetsTheFirstConfigForThePlayerDecide)
{
    // The first config is for others, so u1 decides. Once its single show is used up the answer is
    // no, although u5 further down would allow more.
    Fetch(fmt::format("[{}, {}, {}, {}]", Config(9, 9, R"(,"filters":{"vip":true})"), Config(1, 9),
        Config(5, 9), Config(9, 9, R"(,"filters":{"a":{"$eq":{}}})")));
    EXPECT_EQ(Ask().unit.type, "u1");
    ads.AddImpression("hall", "A");
    EXPECT_EQ(Ask().status, NotAvailable);
    AdvertisingResult all = ads.GetAdvertising("hall", configs.GetDefaultCheckContext());
    EXPECT_TRUE(all.availableUnits.empty());
    ASSERT_EQ(all.cooldownUnits.size(), 1);
    // The show was recorded for "hall", so u5 is cooling down as well.
    EXPECT_EQ(all.cooldownUnits[0].type, "u5");
}

TEST_F(AdvertisingConfigServiceTest, ShowsNothingByConfigsThatAllowNothing)
{
    // A limit of 0 means no shows rather than no limit. Values of the wrong kind and filters that
    // make no sense also allow nothing, without an error.
    for (const std::string& value : {Config(0, 1), Config(1, 0), std::string("[null]"), std::string("{}"),
             std::string("7"), Config(1, 1, R"(,"filters":{"a":{"$eq":{}}})")}) {
        Fetch(value);
        EXPECT_EQ(Ask().status, NotAvailable) << value;
    }
    Fetch(Config(1, 1));
    EXPECT_EQ(Ask().status, Available);
    // Two hours younger still leaves 4 days and 21 hours; another day less falls below the 4.
    account->CreateTime += 7200;
    EXPECT_EQ(Ask().status, Available);
    account->CreateTime += 86400;
    EXPECT_EQ(Ask().status, NotAvailable);
}

TEST_F(AdvertisingConfigServiceTest, CountsDaysAsTheSettingsSay)
{
    settings.AdvertisingLimitation = AdvertisingLimitationType::DayUtc; // it is 7:08:09
    Fetch(Config(1, 9));
    ads.AddImpression("hall", "A");
    // At 23:08 it is still the same day. One more hour passes midnight and frees the limit, 17
    // hours after the show.
    Wait(16 * 3600);
    EXPECT_EQ(Ask().status, NotAvailable);
    Wait(3600);
    EXPECT_EQ(Ask().status, Available);
}

TEST_F(AdvertisingConfigServiceTest, ForgetsWhatTheFormerPlayerSaw)
{
    Fetch(Config(1, 9));
    ads.AddImpression("hall", "A");
    account->UserId = 6;
    events.ACCOUNT_CHANGED.Invoke({});
    Fetch(Config(1, 9));
    // Were the former player's show still counted, the daily limit of 1 would forbid this.
    EXPECT_EQ(Ask().status, Available);
}
