/*
 * Checks where NtpTimer takes its time from. It asks time servers in turn, and only their answer
 * makes the time reliable; until then the Date header of an HTTP answer, or else the device's
 * clock, has to do. A remote configuration can replace the servers and exclude HTTP senders.
 * Expectations on the analytics are set before Start, which installs and starts the timer.
 */
#include "sdk/time/NtpTimer.h"

#include "engine/net/LocalServer.h"
#include "engine/platform/App.h"
#include "sdk/KitTest.h"
#include "sdk/core/IAnalyticsService.h"
#include "sdk/requests/Requester.h"
#include "services/TimeService.h"

using namespace ZandorraSDK;

namespace {

struct Analytics : Tracked, IAnalyticsService {
    MOCK_METHOD(void, SendEvent, (std::string_view, const CustomParams&, bool), (override));
    MOCK_METHOD(void, AppOpen, (), (override));
    MOCK_METHOD(void, Install, (), (override));
    MOCK_METHOD(void, SetAbInfo, (int32_t, int32_t), (override));
    MOCK_METHOD(void, SetEventsBlocked, (bool), (override));
    MOCK_METHOD(void, RestartSessionIfNecessary, (), (override));
    MOCK_METHOD(void, ClearAccountData, (), (override));
    MOCK_METHOD(void, StartLastActiveTimeUpdater, (), (override));
};

struct NtpTimerTest : KitTest {
    NtpTimer& Start(List<String> servers)
    {
        settings.TimeServers = std::move(servers);
        context.Install<IAnalyticsService>(analytics);
        auto& timer = Install<NtpTimer>();
        timer.Init();
        return timer;
    }

    // Gives the timer up to ten steps of 10 s. A failed ASSERT leaves just this method, and the
    // test goes on after it.
    void FindTime(const NtpTimer& timer)
    {
        for (int32_t tries = 0; tries < 10 && !timer.GetTime().isReliable; ++tries)
            runtime.Step(10);
        ASSERT_TRUE(timer.GetTime().isReliable);
    }

    // NiceMock keeps quiet about calls for which a test has set no expectation.
    std::shared_ptr<Analytics> analytics = std::make_shared<testing::NiceMock<Analytics>>();
};

}

TEST_F(NtpTimerTest, AsksUntilAServerTellsTheTime)
{
    // The first answer is too short and the second tells a year that is refused. The last means
    // 0xE0000000 = 3,758,096,384 seconds since 1900, and 0x80000000 is half a second more.
    TimeService cutOff("short"), year1999(TimeService::Answer(0xBC000000)),
        good(TimeService::Answer(0xE0000000, 0x80000000));
    CustomParams params;
    EXPECT_CALL(*analytics, SendEvent("NtpTimerError", testing::_, false))
        .WillOnce(testing::SaveArg<1>(&params));

    auto& timer = Start({cutOff.Address(), year1999.Address(), "no host", good.Address()});
    EXPECT_FALSE(timer.GetTime().isReliable);
    EXPECT_EQ(timer.GetTime().dateTime, DateTime::UtcNow());
    FindTime(timer);
    EXPECT_EQ(timer.GetTime().dateTime, DateTime(1900, 1, 1) + TimeSpan::FromSeconds(3'758'096'384.5));
    // Counted from 0, the fourth server succeeds after failures that begin with the first.
    EXPECT_EQ(
        ToJson(params.mapLong), R"({"SuccessIndex":3,"FailedIndexFrom":0,"OsPlatform":1,"RemoteConfig":0})");

    App::InjectFocus(false);
    EXPECT_FALSE(timer.GetTime().isReliable);
    // The server's time goes on without focus, but is no longer reliable. The test's own clock
    // stands in 2024.
    EXPECT_EQ(timer.GetTime().dateTime.Year(), 2019);
    App::InjectFocus(true);
    runtime.Step(); // one frame is enough, because the server that answered last time is asked first
    EXPECT_TRUE(timer.GetTime().isReliable);
}

TEST_F(NtpTimerTest, TakesTheDateOfAnHttpAnswerMeanwhile)
{
    LocalServer server;
    auto& timer = Start({"no host"});
    // The sender serves both as path of the request and as header of the answer, so that either
    // can be excluded.
    auto yearAfter = [&](std::string date, const std::string& sender = "friends") {
        server.Answer({.headers = {{"Date", std::move(date)}, {"X-Sender", sender}}});
        Finish(Get<Requester>().Get<Json>({server.Url()}, sender));
        EXPECT_FALSE(timer.GetTime().isReliable);
        return timer.GetTime().dateTime.Year();
    };
    EXPECT_EQ(yearAfter("Thu, 29 Feb 2028 12:30:00 GMT"), 2028);
    // A date that can't be read, or one from 1970, leaves the earlier one in force.
    EXPECT_EQ(yearAfter("tomorrow"), 2028);
    EXPECT_EQ(yearAfter("Thu, 01 Jan 1970 00:00:00 GMT"), 2028);

    timer.SetRemoteConfig(Json::Parse(fmt::format(
        R"({{"excludeServerUrls":["{}"],"excludeServerHeaders":[{{"key":"X-Sender","value":"cache"}}]}})",
        server.Url("/old"))));
    // This one is excluded by its address, the next by its header. The last is neither and is
    // taken, though its date is earlier than 2028.
    EXPECT_EQ(yearAfter("Thu, 29 Feb 2024 12:30:00 GMT", "old"), 2028);
    EXPECT_EQ(yearAfter("Thu, 29 Feb 2024 12:30:00 GMT", "cache"), 2028);
    EXPECT_EQ(yearAfter("Thu, 29 Feb 2024 12:30:00 GMT"), 2024);
}

TEST_F(NtpTimerTest, FollowsTheRemoteConfiguration)
{
    EXPECT_CALL(*analytics, SendEvent).Times(0);
    TimeService good(TimeService::Answer(0xE0000000));
    auto& timer = Start({"no host"});
    timer.SetRemoteConfig(Json::Parse(R"({"urls":5})"));
    timer.SetRemoteConfig(
        Json::Parse(fmt::format(R"({{"urls":["no host","{}"],"sleepTime":1}})", good.Address())));
    // The second step is longer than the sleepTime of 1 s between the failing server and the good
    // one.
    for (float seconds : {0.f, 1.1f, 0.f})
        runtime.Step(seconds);
    EXPECT_TRUE(timer.GetTime().isReliable);

    // An empty list doesn't take the servers away: after the focus was lost, one frame brings the
    // reliable time back.
    timer.SetRemoteConfig(Json::Parse(R"({"urls":[]})"));
    EXPECT_TRUE(timer.GetTime().isReliable);
    App::InjectFocus(false);
    App::InjectFocus(true);
    runtime.Step();
    EXPECT_TRUE(timer.GetTime().isReliable);
}
