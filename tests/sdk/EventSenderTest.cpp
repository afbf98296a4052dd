/*
 * Follows events from SendEvent through the queue to a local server and checks how they are
 * grouped, repeated and dropped. The server records a batch even when it answers with an error, so
 * a refused batch appears in Sent once for each attempt. Pauses after errors pass only when a test
 * steps the runtime by that many seconds.
 */
#include "sdk/analytics/EventSender.h"

#include "sdk/CoreTest.h"

using namespace ZandorraSDK;
using testing::ElementsAre;
using testing::HasSubstr;

struct EventSenderTest : CoreTest {
    // Sends an event and waits until the server has said something to it.
    void Try(const char* eventName)
    {
        // Both numbers are taken before sending, and the new event is already counted in. The loop
        // ends when an error is logged or the queue changes its length. Tests finish the sender's
        // start first, so that the event is in the file when the loop looks.
        size_t errors = CountErrors();
        size_t waiting = Queued().size() + 1;
        core.SendEvent(eventName);
        while (CountErrors() == errors && Queued().size() == waiting)
            runtime.Step();
    }

    static size_t CountErrors() { return Split(Logged(), "Some events have not been sent").size(); }
};

TEST_F(EventSenderTest, SendsBatchesOfOneAccount)
{
    settings.MaxBatchSize = 3;
    core.Init(); // the queue is not loaded yet
    for (const char* name : {"a", "b", "c", "d", "e"})
        core.SendEvent(name, CustomParams().Put("level", 5));
    SignIn("bob", 6);
    core.SendEvent("f");
    WaitUntilSent();
    // Three is the limit for one batch. "f" isn't added to "d e" although there is room, because
    // it belongs to another account.
    EXPECT_THAT(Sent(), ElementsAre("a b c", "d e", "f"));

    LocalServer::Request request = service.server.Requests()[1];
    EXPECT_EQ(request.path, "/v3/test/");
    // The second batch keeps the token of the account that made its events, even though another
    // has signed in since.
    EXPECT_EQ(request.headers["authorization"], "Token ada");
    EXPECT_EQ(request.headers["x-app"], "0");

    AnalyticsEventBody event = service.Batches()[1].e[0];
    EXPECT_EQ(event.currentTimeStamp, 0);
    EXPECT_EQ(event.eventTimeStamp, DateTime(2024, 1, 1, 12, 0, 0).ToUnixSeconds());
    // "d" is the fourth event, and the order counts on from batch to batch.
    EXPECT_EQ(event.coreData.order, 4);
    EXPECT_EQ(event.coreData.language, "en");
    EXPECT_EQ(event.systemData.deviceId, storage.Data().deviceId);
    EXPECT_EQ(event.eventData->mapLong.Get("level"), 5);
}

TEST_F(EventSenderTest, ALongEventGoesAlone)
{
    settings.MaxBatchCharCount = 5000;
    core.Init();
    core.SendEvent("long", CustomParams().Put("text", std::string(6000, 'x')));
    core.SendEvent("a");
    core.SendEvent("b");
    WaitUntilSent();
    // The long event exceeds the limit of 5000 by itself. It is sent nevertheless, but shares its
    // batch with no other.
    EXPECT_THAT(Sent(), ElementsAre("long", "a b"));
}

TEST_F(EventSenderTest, SendsWhatAKilledRunHasLeft)
{
    settings.Test.Analytics = "";
    core.Init();
    core.SendEvent("a");
    core.SendEvent("b");
    runtime.Step();
    runtime.Step();

    // A second kit on the same files stands for the next start. It has never seen the two events,
    // so it can only have them from the queue's file.
    Context next;
    next.Install<KitExtension>();
    next.Initialize();
    next.Get<ZandorraSettings>()->Test.Analytics = service.Url();
    next.Get<CoreService>()->Init();
    while (Sent().empty())
        runtime.Step();
    EXPECT_THAT(Sent(), ElementsAre("a b"));
}

TEST_F(EventSenderTest, DropsWhatItCantRead)
{
    core.Init();
    core.SendEvent("a");
    // Written before any step, so that loading finds one entry that breaks off and one that is no
    // event. Neither may hold up "a" and "b", which were sent around it.
    Get<KitFiles>().Write(queueFile, List<String>{"{\"current_token\":", "7"});
    core.SendEvent("b");
    WaitUntilSent();
    EXPECT_THAT(Sent(), ElementsAre("a b"));
    EXPECT_THAT(Logged(), HasSubstr("an event that can't be read is dropped"));
}

TEST_F(EventSenderTest, SendsTheSameBatchAgainAfterAPause)
{
    core.Init();
    Finish(Get<EventSender>().Start());
    service.server.Answer({.status = 500});
    Try("a");
    core.SendEvent("b"); // too early
    // 9 and 2 seconds make 11, just over the first pause of 10. The batch is then repeated as it
    // was: "b" and "c" have to wait, although they were there in time.
    runtime.Step(9);
    core.SendEvent("c");
    runtime.Step(2);
    core.SendEvent("d");
    WaitUntilSent();
    EXPECT_THAT(Sent(), ElementsAre("a", "a", "b c d"));
    EXPECT_EQ(service.Batches()[0].e[0], service.Batches()[1].e[0]);
    // The events are equal in both attempts, and only the batch tells the time of sending.
    EXPECT_EQ(service.Batches()[1].tsc - service.Batches()[0].tsc, 11);
}

TEST_F(EventSenderTest, DropsABatchThatIsRefusedAgainAndAgain)
{
    core.Init();
    Finish(Get<EventSender>().Start());
    for (int status : {400, 400, 401, 400, 413, 400, 422})
        service.server.Answer({.status = status});
    for (int attempt = 0; attempt < 7; ++attempt) {
        Try("a");
        // One second longer than the longest pause, so each attempt really reaches the server.
        runtime.Step(301);
    }
    EXPECT_THAT(Logged(), testing::Not(HasSubstr("dropped")));
    service.server.Answer({.status = 400});
    core.SendEvent("b");
    WaitUntilSent();
    // Eight answers were refusals but the message says five, so not every one adds to the count.
    EXPECT_THAT(Logged(), HasSubstr("1 events are dropped: the server refused them 5 times, now with 400"));
    // Seven "a" were sent, and only the first, which was the refused batch, is dropped.
    EXPECT_EQ(Sent().back(), "a a a a a a b");
}

TEST_F(EventSenderTest, AnExpiredTokenHoldsNothingUp)
{
    auto refuse = [&](const char* eventName) {
        service.server.Answer({.status = 401});
        Try(eventName);
        runtime.Step(301);
    };
    core.Init();
    Finish(Get<EventSender>().Start());
    refuse("a");
    // The same user with a new token: the waiting "a" is sent with this one and not with the token
    // it was made under.
    SignIn("new");
    core.SendEvent("b");
    WaitUntilSent();
    EXPECT_EQ(service.server.Requests()[0].headers["authorization"], "Token ada");
    EXPECT_EQ(service.server.Requests()[1].headers["authorization"], "Token new");

    refuse("c");
    SignIn("bob", 6);
    for (int attempt = 0; attempt < 5; ++attempt)
        refuse("d");
    core.SendEvent("e");
    WaitUntilSent();
    // "c" belongs to an account that has left and whose token is refused. It must not block the
    // new account, whose five events arrive together in one batch.
    EXPECT_THAT(Sent(), testing::Contains("d d d d d"));
}

TEST_F(EventSenderTest, SendsSomeEventsToASecondServerToo)
{
    settings.IsGlobalAnalyticsEnabled = true;
    core.Init();
    core.SendEvent("Purchase", CustomParams().Put("Amount", 0.1f).Put("Currency", "EUR"));
    while (Sent().size() < 2)
        runtime.Step();
    auto requests = service.server.Requests();
    // Which server is asked first isn't fixed. The set puts the paths in order, so they can be
    // compared exactly.
    EXPECT_THAT((std::set{requests[0].path, requests[1].path}), ElementsAre("/v3/global/test/", "/v3/test/"));
    // The float is written as 0.1, without the digits that a conversion to double would add.
    EXPECT_THAT(
        requests[0].body, HasSubstr(R"("ed":{"i":{},"d":{"Amount":0.1},"s":{"Currency":"EUR"},"t":{}})"));
}

TEST_F(EventSenderTest, SendsAtOnceWhereNothingIsKept)
{
    settings.Arrangement = KitArrangement::Browser;
    core.Init();
    SignIn("ada");
    // The answers go to the first two requests: "a" is accepted, "b" is refused and comes again as
    // the third request.
    service.server.Answer({.status = 200, .body = "{}"});
    service.server.Answer({.status = 500});
    core.SendEvent("a");
    while (service.server.Requests().empty())
        runtime.Step();
    core.SendEvent("b");
    while (service.server.Requests().size() < 3)
        runtime.Step();
    auto requests = service.server.Requests();
    EXPECT_THAT(requests[0].body, testing::StartsWith(R"({"evn":"a","tsc":1704110400)"));
    // A first attempt sends the bare event with its time. The repetition is a batch, where the
    // time stands outside and the event itself has 0.
    EXPECT_THAT(requests[2].body, testing::StartsWith(R"({"tsc":1704110400,"e":[{"evn":"b","tsc":0)"));
    EXPECT_FALSE(Files::Exists(Files::PersistentPath() + "/zandorra/db/events"));
}

TEST(BanTimerTest, WaitsTwiceAsLongEachTime)
{
    MainLoop loop{{.manual = true}};
    BanTimer ban;
    // The wait starts at 10 and doubles; after 160 it would be 320, which the limit cuts to 300.
    // When exactly that time has passed the ban still holds, and it ends a second later.
    for (int seconds : {10, 20, 40, 80, 160, 300, 300}) {
        ban.Increase(10, 300);
        loop.Step(seconds);
        EXPECT_FALSE(ban.IsFinished()) << seconds;
        loop.Step(1);
        EXPECT_TRUE(ban.IsFinished()) << seconds;
    }
    ban.Reset();
    EXPECT_TRUE(ban.IsFinished());
}
