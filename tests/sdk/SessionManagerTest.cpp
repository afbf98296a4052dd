/*
 * Follows play sessions on a clock that the test moves. The fixture listens for the event that
 * ends a session and notes its account, its length and its start. The tests then pause the game,
 * let the computer sleep, change the account or prepare the stored data of an earlier run, and
 * compare these notes. RestartSessionIfNecessary begins a session where one is due.
 */
#include "sdk/analytics/SessionManager.h"

#include "engine/platform/App.h"
#include "sdk/CoreTest.h"

using namespace ZandorraSDK;
using testing::ElementsAre;
using testing::IsEmpty;

struct SessionManagerTest : CoreTest {
    SessionManagerTest()
    {
        // Listens before core.Init, so that no event is missed. Starts are noted relative to the
        // start of the test: "ada: 950 s from 100" began 100 s into it.
        analytics.EVENT_SAVED.Add(&analytics, [this](const AnalyticsEventData& event) {
            if (event.eventBody.eventName != sessionFinishedEvent)
                return;
            const auto& numbers = event.eventBody.eventData->mapLong;
            finished.push_back(fmt::format("{}: {} s from {}", std::string(event.currentToken),
                numbers.At("Duration"), numbers.At("Start") - start));
        });
        core.Init();
    }

    void Pause(float seconds)
    {
        App::InjectPause(true);
        runtime.Step(seconds);
        App::InjectPause(false);
    }

    const int64_t start = DateTime::UtcNow().ToUnixSeconds();
    AnalyticsManager& analytics = Get<AnalyticsManager>();
    std::vector<std::string> finished;
};

// The session begins at 100 s. A pause of 30 s is short enough and counts as play, one of 31 s
// ends the session and isn't counted: 900 + 30 + 20 = 950.
TEST_F(SessionManagerTest, ALongPauseEndsTheSession)
{
    Pause(100); // before there is one
    EXPECT_TRUE(storage.Data().current.sessionId.IsNull());

    analytics.RestartSessionIfNecessary();
    String first = storage.Data().current.sessionId;
    runtime.Step(900);
    Pause(30);
    EXPECT_EQ(storage.Data().current.sessionId, first);
    runtime.Step(20);
    Pause(31);
    EXPECT_NE(storage.Data().current.sessionId, first);
    EXPECT_THAT(finished, ElementsAre("ada: 950 s from 100"));
}

TEST_F(SessionManagerTest, NobodyPlaysWhileTheComputerSleeps)
{
    analytics.RestartSessionIfNecessary();
    runtime.Step(100);
    // The frame after waking covers the whole night. The event is sent before SLEPT tells about
    // the sleep, and still the session ends at 100 s.
    runtime.Step(8 * 3600);
    core.SendEvent("woken");
    App::SLEPT.Invoke(TimeSpan::FromSeconds(8 * 3600));
    EXPECT_THAT(finished, ElementsAre("ada: 100 s from 0"));
}

TEST_F(SessionManagerTest, AnotherAccountBeginsAnotherSession)
{
    analytics.RestartSessionIfNecessary();
    SignIn("bob", 6);
    analytics.RestartSessionIfNecessary();
    // The end is reported for the account that played, not for the one that has just signed in.
    EXPECT_THAT(finished, ElementsAre("ada: 1 s from 0"));
}

TEST_F(SessionManagerTest, ReportsTheSessionOfAKilledRun)
{
    // What a run leaves behind that was killed. Its session lasts until the last activity: 1000 -
    // 200 = 800 s, and the time since then doesn't count.
    storage.Change([this](CoreLocalData& data) {
        data.current.sessionId = "old";
        data.sessionToken = "ada";
        data.sessionStartTime = int32_t(start - 1000);
        data.lastActiveTime = int32_t(start - 200);
    });
    SignIn("bob", 6);
    analytics.RestartSessionIfNecessary();
    EXPECT_THAT(finished, ElementsAre("ada: 800 s from -1000"));
}

TEST_F(SessionManagerTest, TakesOverAnEndThatEarlierVersionsHeldBack)
{
    const KitFile file{.name = "zandorra/db/pendingSessionFinished", .password = &KitPasswords::Core};
    AnalyticsEventData pending{.currentToken = "eve"};
    pending.eventBody.eventName = "SessionFinished";
    pending.eventBody.eventData = CustomParams().Put("Start", start).Put("Duration", 7);

    // Without a last activity the event that was held back is reported. With one, the session is
    // computed from the stored data, 5 s here, and the event is dropped. The file goes away in
    // both cases.
    for (int32_t lastActiveTime : {0, int32_t(start + 5)}) {
        Get<KitFiles>().Write(file, pending);
        storage.Change([&](CoreLocalData& data) {
            data.current.sessionId = "old";
            data.sessionToken = "ada";
            data.sessionStartTime = int32_t(start);
            data.lastActiveTime = lastActiveTime;
        });
        Get<SessionManager>().FinishSession();
        EXPECT_FALSE(Get<KitFiles>().Read<AnalyticsEventData>(file));
    }
    EXPECT_THAT(finished, ElementsAre("eve: 7 s from 0", "ada: 5 s from 0"));
}

TEST_F(SessionManagerTest, KnowsThePlayersLastActivity)
{
    analytics.RestartSessionIfNecessary();
    auto idleTime = [this] { return DateTime::UtcNow().ToUnixSeconds() - storage.Data().lastActiveTime; };
    runtime.Step(50);
    EXPECT_EQ(idleTime(), 50);
    core.SendEvent("a");
    EXPECT_EQ(idleTime(), 0);

    // The updater renews the activity every 300 s, so after 299 s the player still counts as idle
    // for all of them.
    analytics.StartLastActiveTimeUpdater();
    analytics.StartLastActiveTimeUpdater();
    runtime.Step(299);
    EXPECT_EQ(idleTime(), 299);
    runtime.Step(1);
    EXPECT_EQ(idleTime(), 0);
}

TEST_F(SessionManagerTest, TheGameManagesSessionsOnlyWhereItMay)
{
    core.StartSession();
    EXPECT_TRUE(storage.Data().current.sessionId.IsNull());
    EXPECT_THAT(Logged(), testing::HasSubstr("You have no possibility to manage session in auto mode"));

    settings.IsAutoSessionManagementEnabled = false;
    core.StartSession();
    runtime.Step(40);
    // In manual mode even a long pause belongs to the session: 40 + 1000 = 1040 s.
    Pause(1000);
    core.FinishSession();
    EXPECT_THAT(finished, ElementsAre("ada: 1040 s from 0"));
}
