/*
 * Tests NotificationsService with a recorded phone and a local server for push tokens. The tests
 * schedule notifications, set the intent that a tap leaves behind or let the game run on in steps,
 * and then look at what reached the phone, the server or the NOTIFICATION_RESPONDED listener.
 * Recorder::Next prepares an answer of the phone and Recorder::Calls shows what it was asked, so
 * an answer has to be prepared before the call that uses it.
 */
#include "sdk/notifications/NotificationsService.h"

#include "engine/platform/App.h"
#include "engine/services/Recorder.h"
#include "sdk/KitTest.h"
#include "sdk/TestAccount.h"
#include "sdk/events/EventBase.h"
#include "sdk/sessions/ClientAnalyticsService.h"
#include "sdk/texts/Localization.h"
#include "services/PushTokenService.h"

using namespace ZandorraSDK;
using enum Notifications::Permission;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct NotificationsServiceTest : KitTest {
    NotificationsServiceTest()
    {
        settings.Test.Notifications = tokens.Url();
        account->UserId = 5;
        service.NOTIFICATION_RESPONDED.Add(&service,
            [this](const String& type, const String& data) { tapped.push_back(type + " " + data); });
    }

    // Answers how many seconds the game went on meanwhile.
    float WaitForUploads(size_t count)
    {
        // The count is the total since the test began, so uploads already made end the loop at
        // once with 0 seconds.
        float seconds = 0;
        for (; tokens.Server.Requests().size() < count; seconds += 0.5f)
            runtime.Step(0.5f);
        return seconds;
    }

    // The intent is set while the game is paused, so that it is already there when the return is
    // announced.
    void ComeBackBy(const char* intent)
    {
        App::InjectPause(true);
        Notifications::Intent() = intent;
        App::InjectPause(false);
        runtime.Step();
    }

    std::shared_ptr<TestAccount> account = InstallAccount();
    PushTokenService tokens;
    ClientAnalyticsService& sessions = Install<ClientAnalyticsService>();
    NotificationsService& service = Install<NotificationsService>();
    std::vector<std::string> tapped;

private:
    std::shared_ptr<TestAccount> InstallAccount()
    {
        auto account = std::make_shared<TestAccount>();
        context.Install<IZandorraIdService>(account);
        return account;
    }
};

}

TEST_F(NotificationsServiceTest, SchedulesWhatThePhoneIsToShow)
{
    // Seconds become milliseconds: 3'000'000 gives 3'000'000'000, which is too large for a signed
    // 32-bit number.
    int32_t id =
        service.ScheduleLocal({.delay = 3'000'000, .title = "Dice are full", .imageUrl = "dice.png"});
    service.ScheduleLocal({.currentUserOnly = true}, 70);
    const auto& scheduled = Notifications::Scheduled();
    EXPECT_EQ(scheduled[0].id, id);
    // 0 as currentUserOnly isn't set; the second notification carries the present player, 5.
    EXPECT_EQ(scheduled[0].userId, 0);
    EXPECT_EQ(scheduled[0].delayMs, 3'000'000'000);
    EXPECT_EQ(scheduled[0].title, "Dice are full");
    EXPECT_THAT(scheduled[0].data, HasSubstr(R"("imageUrl":"dice.png")"));
    EXPECT_EQ(scheduled[1].id, 70);
    EXPECT_EQ(scheduled[1].userId, 5);
}

TEST_F(NotificationsServiceTest, TellsWhatIsScheduledAndWhenThePlayerWillBeThere)
{
    constexpr int64_t day = 86'400'000;
    int64_t now = DateTime::UtcNow().ToUnixMilliseconds();
    service.ScheduleLocal({.delay = 60, .currentUserOnly = true, .eventType = "gift", .eventData = "4"}, 70);
    auto scheduled = service.GetScheduledNotifications();
    ASSERT_EQ(scheduled.size(), 1);
    EXPECT_EQ(ToJson(List<String>{scheduled[0].eventType, scheduled[0].eventData}), R"(["gift","4"])");
    EXPECT_EQ(scheduled[0].userId, 5);
    EXPECT_NEAR(double(scheduled[0].fireTime), double(now + 60'000), 5000);

    EXPECT_NEAR(double(service.GetNearestUserActivityTime(60)), double(now + 60'000), 5000);
    // Pairs of start and end in seconds of the UTC day, here 10:00 to 10:15 and 20:00 to 20:15.
    Notifications::SetActivityWindows({36000, 36900, 72000, 72900});
    int64_t nearest = service.GetNearestUserActivityTime(60);
    EXPECT_THAT(nearest % day / 1000, testing::AnyOf(testing::AllOf(testing::Ge(36000), testing::Lt(36900)),
                                          testing::AllOf(testing::Ge(72000), testing::Lt(72900))));
    // The longest gap runs from 20:15 to 10:00, which is under 14 hours, so the limit of 12 + 4 =
    // 16 hours holds at whatever time the test is run.
    EXPECT_LT(nearest - now, day / 2 + day / 6);
}

TEST_F(NotificationsServiceTest, TellsThePhoneWhoPlaysAndWhen)
{
    service.Init();
    Get<EventBase>().SESSION_FINISHED.Invoke({.start = 10 * 3600, .duration = 60, .userId = 5});
    account->UserId = 6;
    Get<EventBase>().ACCOUNT_CHANGED.Invoke({});
    std::string told;
    for (const ServiceCall& call : Recorder::Calls()) {
        if (call.operation == "notifications.userId" || call.operation == "notifications.activityWindows")
            told += call.arguments[0] + "; ";
    }
    // The session begins at 36000 s and lasts 60 s, but gives a window of 900 s. The windows
    // belong to a player: after the change to player 6 the phone is told an empty list.
    EXPECT_EQ(told, "5; ; 36000,36900; 6; ; ");
}

TEST_F(NotificationsServiceTest, TellsOnceWhatThePlayerHasTapped)
{
    Notifications::Intent() = R"({"notificationId":2,"eventType":"gift","eventData":"4"})";
    service.Init();
    // An empty or damaged intent tells nothing. The one without eventData tells nothing either and
    // doesn't use up its ID, since the next intent with ID 3 is told; the exact repeat of that one
    // isn't.
    ComeBackBy("");
    ComeBackBy("{damaged");
    ComeBackBy(R"({"notificationId":3,"eventType":"gift"})");
    ComeBackBy(R"({"notificationId":3,"eventType":"gift","eventData":"5"})");
    ComeBackBy(R"({"notificationId":3,"eventType":"gift","eventData":"5"})");
    Notifications::Intent() = R"({"notificationId":4,"eventType":"gift","eventData":"6"})";
    // A tap can also arrive while the game runs, without a pause.
    Notifications::TAPPED.Invoke();
    runtime.Step();
    EXPECT_THAT(tapped, ElementsAre("gift 4", "gift 5", "gift 6"));
}

TEST_F(NotificationsServiceTest, ATapWaitsForAGameThatBeginsAnew)
{
    service.Init();
    App::PAUSE.Add(&service, [this](bool) { service.HoldTaps(); }); // heard last
    ComeBackBy(R"({"notificationId":3,"eventType":"gift","eventData":"5"})");
    ComeBackBy(Notifications::Intent().c_str()); // during the start
    EXPECT_TRUE(tapped.empty());
    // The tap was held through both returns. The first Init delivers it once, and the second finds
    // nothing left.
    service.Init();
    service.Init();
    EXPECT_THAT(tapped, ElementsAre("gift 5"));
}

TEST_F(NotificationsServiceTest, KnowsWhichButtonWasTapped)
{
    // No Init is needed here: the intent is read when it is asked for.
    EXPECT_FALSE(service.GetIntent());
    Notifications::Intent() = R"({"actionId":"later","notificationId":2,"buttonData":"gift 4","uid":5})";
    EXPECT_EQ(service.GetLastNotificationActionIdentifier(), "later");
    EXPECT_EQ(service.GetIntent()->buttonData, "gift 4");
}

TEST_F(NotificationsServiceTest, TellsTheServerWhereThePlayerIsReached)
{
    Recorder::Next("notifications.token", {.text = "device"});
    Recorder::Next("notifications.appleToken", {.text = "phone"});
    tokens.Server.Answer({500});
    service.Init();
    WaitForUploads(1);
    // After the 500 the service waits at least 60 seconds. Two tokens thus take three uploads:
    // request 1 has the apns token, the last one the fcm token.
    EXPECT_GE(WaitForUploads(2), 60);
    WaitForUploads(3);
    EXPECT_EQ(tokens.Server.Requests()[1].body, R"({"s":"apns","t":"phone","l":"en"})");
    EXPECT_EQ(tokens.Server.Requests().back().body, R"({"s":"fcm","t":"device","l":"en"})");
    EXPECT_THAT(tokens.Server.Requests()[0].headers.at("user-agent"), HasSubstr("  Notifications/2.0.1"));
}

TEST_F(NotificationsServiceTest, LetsNoLateAnswerEndANewUpload)
{
    Recorder::Next("notifications.token", {.text = "device"});
    // The first upload stays unanswered until Release, when the one for "de" has already been sent
    // and gets the 500. If the late answer were taken for the new upload's, the third would not
    // come.
    tokens.Server.Answer({.fault = LocalServer::Reply::ComesLate});
    tokens.Server.Answer({500});
    service.Init();
    WaitForUploads(1);
    Get<Localization>().SetLanguage("de");
    WaitForUploads(2);
    tokens.Server.Release();
    EXPECT_GE(WaitForUploads(3), 60);
    EXPECT_EQ(tokens.Server.Requests().back().body, R"({"s":"fcm","t":"device","l":"de"})");
}

TEST_F(NotificationsServiceTest, StartsWithoutAToken)
{
    Recorder::Next("notifications.token", {.kind = ServiceAnswer::Exception, .text = "no such service"});
    service.Init();
    EXPECT_THAT(Logged(), HasSubstr("no such service"));
    ComeBackBy(R"({"notificationId":3,"eventType":"gift","eventData":"5"})");
    EXPECT_THAT(tapped, ElementsAre("gift 5"));
    EXPECT_TRUE(tokens.Server.Requests().empty());
}

TEST_F(NotificationsServiceTest, AsksThePlayerOnlyOnce)
{
    // Prepares what the phone says about the permission it has now. The answer of the permission
    // dialog is prepared separately below, and only once.
    auto ask = [&](bool isPermitted) {
        Recorder::Next(
            "notifications.isPermitted", {isPermitted ? ServiceAnswer::Success : ServiceAnswer::Failure});
        return Finish(service.RequestPermission());
    };
    Recorder::Next("notifications.permission", {ServiceAnswer::Failure, int32_t(DeniedForGood)});
    EXPECT_EQ(ask(false), DeniedForGood);
    EXPECT_EQ(ask(false), Denied);
    EXPECT_EQ(ask(true), Granted); // by the phone's settings
    EXPECT_EQ(ask(false), Denied);
    EXPECT_EQ(std::ranges::count(Recorder::Calls(), "notifications.permission", &ServiceCall::operation), 1);
}
