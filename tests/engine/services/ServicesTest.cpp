#include "engine/Runtime.h"
#include "engine/platform/App.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/services/Ads.h"
#include "engine/services/DeviceServices.h"
#include "engine/services/Logins.h"
#include "engine/services/Notifications.h"
#include "engine/services/Reports.h"
#include "engine/services/WebView.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/EventSystem.h"

#include <gmock/gmock.h>

namespace Engine {

using testing::ElementsAre;

struct ServicesTest : testing::Test {
    // The runtime takes its path from this root, so the root has to be declared before it and is
    // destroyed after it.
    TemporaryRoot root;
    Runtime runtime{{.manual = true, .root = root.path}};
    Tracked owner;
    std::vector<std::string> seen;
};

TEST_F(ServicesTest, WatchedAdIsGoneAndRewarded)
{
    AdFormat& ads = Ads::Rewarded();
    ads.REWARDED.Add(&owner, [&](const AdInfo& info) { seen.push_back("reward for " + info.placement); });
    ads.HIDDEN.Add(&owner, [&](const AdInfo& info) { seen.push_back("hidden"); });
    ads.DISPLAY_FAILED.Add(&owner, [&](const AdInfo&, const AdError& error) { seen.push_back(error.name); });
    ads.LOAD_FAILED.Add(&owner,
        [&](const std::string& unit, const AdError& error) { seen.push_back(unit + " " + error.name); });

    // Lets time pass in frames of a tenth of a second, as a single long step would not show what
    // happens in between.
    auto pass = [this](int32_t seconds) {
        for (int32_t i = 0; i < seconds * 10; ++i)
            runtime.Step(0.1f);
    };

    // Applies to the next load only, so the second one below succeeds.
    Recorder::Next("ads.rewarded.load", {ServiceAnswer::Failure, 3, "NoFill"});
    ads.Load("unit");
    pass(1);
    EXPECT_FALSE(ads.IsReady("unit"));

    ads.Load("unit");
    pass(1);
    EXPECT_TRUE(ads.IsReady("unit"));

    ads.Show("unit", "dice", "");
    pass(1);
    EXPECT_EQ(seen.size(), 1); // it is still playing
    pass(2);
    // An ad can be shown once: after it has played, showing the same unit again fails until
    // another is loaded.
    ads.Show("unit", "dice", "");
    pass(1);
    // The reward is reported after the ad is hidden, not while it plays.
    EXPECT_THAT(seen, ElementsAre("unit NoFill", "hidden", "reward for dice", "NotReady"));
}

TEST_F(ServicesTest, ReportsAreNotedInOrderAndMayThrow)
{
    Recorder::Next("analytics.log", {ServiceAnswer::Exception, 0, "service down"});
    // The exception reaches the caller, yet the call is still noted, as the first entry below
    // shows.
    EXPECT_THROW(Analytics::General().Log("purchase"), std::runtime_error);
    Analytics::General().Log("purchase", {{"currency", "EUR"}, {"value", 1.5}, {"count", int64_t(2)}});
    CrashReporter::LeaveBreadcrumb("[Window] Shop");
    EXPECT_THAT(Recorder::Calls(),
        ElementsAre(ServiceCall{"analytics.log", {"purchase"}},
            ServiceCall{"analytics.log", {"purchase", "currency=EUR", "value=1.5", "count=2"}},
            ServiceCall{"crash.breadcrumb", {"[Window] Shop"}}));
}

TEST_F(ServicesTest, WebViewAsksBeforeItCloses)
{
    auto view = std::make_unique<WebView>();
    view->ADDRESS_CHANGED.Add(&owner, [&](const std::string& address) { seen.push_back(address); });
    // The handler deletes the view out of the view's own event, which the view has to survive.
    view->CLOSE_REQUESTED.Add(&owner, [&] { view.reset(); });
    view->Open("https://pay.test/", nullptr);
    // The request must not be raised within this call, because the handler would delete the view
    // that the next line still uses.
    view->Close();
    view->Open("https://late.test/", nullptr);
    runtime.Step();
    runtime.Step();
    EXPECT_FALSE(view);
    // The page opened after Close is never reported.
    EXPECT_THAT(seen, ElementsAre("https://pay.test/"));
}

TEST_F(ServicesTest, LoginCanBeCancelled)
{
    Recorder::Next("login.device.login", {ServiceAnswer::Failure, LoginService::cancelled});
    auto cancelled = Logins::Device().LogIn();
    // The result comes with the next frame, not within the call.
    runtime.Step();
    EXPECT_EQ(cancelled.Result().code, LoginService::cancelled);
    EXPECT_FALSE(Logins::Device().IsLoggedIn());

    auto login = Logins::Device().LogIn({"email"});
    runtime.Step();
    EXPECT_EQ(login.Result().text, "device-token");
    EXPECT_TRUE(Logins::Device().IsLoggedIn());
}

TEST_F(ServicesTest, APictureIsDraggedOntoTheWindow)
{
    SceneObject::Create("events")->Add<EventSystem>();
    TestDriver player(runtime);
    auto pick = [&] {
        auto task = DeviceServices::PickPicture("A picture");
        // Gives the window time to appear before its text is looked for.
        player.Steps(40);
        EXPECT_THAT(player.VisibleTexts(), testing::Contains("Drag a picture onto this window"));
        return task;
    };
    auto first = pick(), second = first;
    // Two files dropped together: the first completes the task and the second must not change it.
    for (const char* picture : {"/home/mira/dice.png", "/home/mira/dragged-with-it.png"})
        App::InjectFile(picture);
    player.Steps(2);
    EXPECT_EQ(first.Result().text, "/home/mira/dice.png");

    second = pick();
    ASSERT_TRUE(player.Press("CANCEL"));
    player.Steps(2);
    // Cancelling completes the task too, as a failure, so whoever waits for it is not left
    // hanging.
    EXPECT_FALSE(second.Result().IsSuccess());
    EXPECT_THAT(player.VisibleTexts(), testing::IsEmpty());
    // Nobody asks for a picture any more, so this file must simply be passed over.
    App::InjectFile("/home/mira/late.png");
}

TEST_F(ServicesTest, NotificationsAreListedUntilCancelled)
{
    int32_t first = Notifications::Schedule({.delayMs = 1000, .title = "Dice are full"});
    Notifications::Schedule({.id = 70, .title = "old"});
    // The same number replaces the earlier notification, so one remains, with the new title.
    Notifications::Schedule({.id = 70, .title = "new"});
    Notifications::Cancel(first);
    ASSERT_EQ(Notifications::Scheduled().size(), 1u);
    EXPECT_EQ(Notifications::Scheduled()[0].title, "new");

    // Takes the number that simple counting would give out next. The following call has to pick
    // another, or it would replace this one and leave two instead of three.
    Notifications::Schedule({.id = first + 1});
    Notifications::Schedule({});
    EXPECT_EQ(Notifications::Scheduled().size(), 3u) << "a new id is one that nobody has";
}

TEST_F(ServicesTest, NativeCodeAnswersBeforeTheCallReturns)
{
    DeviceServices::SetNative("identity", [&](const std::vector<std::string>& arguments) {
        seen = arguments;
        return "done";
    });
    EXPECT_EQ(DeviceServices::CallNative("identity", {"receiver"}), "done");
    EXPECT_THAT(seen, ElementsAre("receiver"));
    // A name without a handler gives an empty text rather than an error.
    EXPECT_EQ(DeviceServices::CallNative("unknown"), "");
}

}
