/*
 * Hands finished sessions to the analytics service through the SESSION_FINISHED event and checks
 * the history it keeps: one file of records for each account, and the times of day at which that
 * account plays. The account and the timer are replaced before the service is installed, so a test
 * can change the user or the certainty of the clock at will. The last two tests call the
 * calculation of counters and intervals directly, without a service.
 */
#include "sdk/sessions/ClientAnalyticsService.h"

#include "engine/platform/Files.h"
#include "sdk/KitTest.h"
#include "sdk/TestAccount.h"
#include "sdk/events/EventBase.h"
#include "sdk/time/INtpTimer.h"

using namespace ZandorraSDK;
using testing::ElementsAre;

namespace {

constexpr int32_t today = 1'704'067'200; // by the test's clock, at midnight
constexpr int32_t day = 86400;
constexpr int32_t hour = 3600;

struct Timer : Tracked, INtpTimer {
    // The time is the same in both cases; only the flag tells whether it may be relied on.
    NtpTime GetTime() const override { return {DateTime::UtcNow(), isReliable}; }
    bool isReliable = false;
};

struct ClientAnalyticsServiceTest : KitTest {
    ClientAnalyticsServiceTest()
    {
        account->UserId = 5;
        context.Install<IZandorraIdService>(account);
        context.Install<INtpTimer>(timer);
        // Removes the service that was made before account and clock were there.
        Get<EventBase>().SESSION_FINISHED.Clear();
    }

    void Play(int32_t start, int64_t userId = 5)
    {
        // Every session lasts 60 seconds. The step after it gives the service its turn before a
        // test looks at the files.
        Get<EventBase>().SESSION_FINISHED.Invoke({start, 60, userId});
        runtime.Step();
    }

    std::string folder = Files::PersistentPath() + "/zandorra/sessions-test/";
    std::shared_ptr<TestAccount> account = std::make_shared<TestAccount>();
    std::shared_ptr<Timer> timer = std::make_shared<Timer>();
};

}

TEST_F(ClientAnalyticsServiceTest, KeepsAHistoryForEachAccount)
{
    Files::CreateFolder(folder);
    // A record takes 8 bytes, so 20 bytes are two whole records and half of a third.
    Files::Write(folder + "5.data", std::string(20, '\0')); // the third record was cut off

    auto& service = Install<ClientAnalyticsService>();
    int32_t changes = 0;
    service.USER_SESSIONS_CHANGED.Add(&service, [&] { ++changes; });
    Play(today + 10 * hour);
    Play(today + 20 * hour, 6);
    Play(today, 0);
    // Only the session of user 5, who is signed in, counts as a change. User 6 gets a file without
    // a notice, and user 0 gets neither.
    EXPECT_EQ(changes, 1);
    EXPECT_THAT(Files::List(folder), ElementsAre(folder + "5.data", folder + "6.data"));
    // The half record is gone and the new one follows the two whole ones: the start in four bytes,
    // lowest first (0x65928D20 is today + 36000), then the duration, 0x3C = 60.
    EXPECT_EQ(Files::Read(folder + "5.data"),
        std::string(16, '\0') + "\x20\x8D\x92\x65\x3C" + std::string(3, '\0'));
    EXPECT_THAT(
        service.GetIntervals(), ElementsAre(TimeInterval{0, 900}, TimeInterval{10 * hour, 10 * hour + 900}));

    // The service follows the account without being installed again.
    account->UserId = 6;
    EXPECT_THAT(service.GetIntervals(), ElementsAre(TimeInterval{20 * hour, 20 * hour + 900}));
}

TEST_F(ClientAnalyticsServiceTest, ForgetsOldSessionsWhenTheDateIsCertain)
{
    auto& service = Install<ClientAnalyticsService>();
    Play(today - 91 * day);
    Play(today - 89 * day + hour);
    EXPECT_EQ(service.GetIntervals().size(), 2u);
    timer->isReliable = true;
    // With an uncertain clock both sessions stay. Once it is reliable, the one of 91 days ago is
    // left out and the one of 89 days ago remains.
    EXPECT_THAT(service.GetIntervals(), ElementsAre(TimeInterval{hour, hour + 900}));
}

TEST_F(ClientAnalyticsServiceTest, TheSettingsSayWhatCounts)
{
    settings.ClientAnalytics.MaxSessions = 2;
    settings.ClientAnalytics.IntervalsCount = 4;
    settings.ClientAnalytics.Criteria = 0.5f;
    auto& service = Install<ClientAnalyticsService>();
    for (int32_t played : {1, 7, 8})
        Play(today + played * hour);
    EXPECT_EQ(service.GetSessionRecords().size(), 2u);
    // The session at 1:00 had to go, because only two are kept. Four slices are six hours each,
    // and both 7:00 and 8:00 lie in the second.
    EXPECT_THAT(service.GetIntervals(), ElementsAre(TimeInterval{6 * hour, 12 * hour}));
    // Here only the latest session is counted, in three slices of eight hours: 8:00 opens the
    // second one.
    EXPECT_THAT(service.GetCounters(1, 3), ElementsAre(0, 1, 0));

    service.ClearSessionRecords();
    runtime.Step();
    EXPECT_TRUE(service.GetSessionRecords().empty());
    EXPECT_THAT(Files::List(folder), ElementsAre());
}

TEST(ActivityCalculatorTest, CountsTheSlicesThatASessionTouches)
{
    // With 96 slices each is 900 seconds long. A start at 10:07:30 with 1800 seconds ends at
    // 10:37:30 and so touches slices 40, 41 and 42. A session over midnight touches the last and
    // the first slice, and a start before zero still finds its place at the end of a day.
    const struct {
        int32_t start, duration;
        std::vector<int32_t> slices;
    } cases[] = {
        {today + 10 * hour, 900, {40}},
        {today + 10 * hour, 1800, {40, 41, 42}},
        {today + 10 * hour + 450, 1800, {40, 41, 42}},
        {today - 600, 1200, {0, 95}},
        {-1, 1, {95}},
    };
    for (const auto& [start, duration, slices] : cases) {
        std::vector<int32_t> expected(96);
        for (int32_t slice : slices)
            expected[slice] = 1;
        EXPECT_EQ(GetActivityCounters(std::array{SessionRecord{start, duration}}, 96), expected) << start;
    }
}

TEST(ActivityCalculatorTest, JoinsTheActiveSlices)
{
    auto intervalsOf = [](std::array<int32_t, 4> counters) { return GetActivityIntervals(counters, 0.25f); };
    EXPECT_THAT(intervalsOf({0, 0, 0, 0}), ElementsAre());
    EXPECT_THAT(intervalsOf({1, 1, 1, 1}), ElementsAre());
    // Slices of 21600 seconds: the first two join, while the last stays apart from them although
    // midnight lies between. An interval that reaches the end of the day stops at 86399, not at
    // 86400. Equal counters, as in the case before, give no interval.
    EXPECT_THAT(intervalsOf({3, 3, 0, 3}), ElementsAre(TimeInterval{0, 43200}, TimeInterval{64800, 86399}));
}
