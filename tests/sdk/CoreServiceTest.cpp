/*
 * Checks the core of the kit from the outside: which events it accepts, for which account they
 * count, and what it learns from the native library, a server or the settings. Answers of the
 * native library are set by a test before the call that asks for them, and each such call is noted
 * in order. The results are read back from the stored record, the log, the waiting events and the
 * batches at the local server.
 */
#include "sdk/core/CoreService.h"

#include "engine/platform/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/DeviceServices.h"
#include "sdk/CoreTest.h"
#include "sdk/settings/UserAgent.h"
#include "sdk/udp/UdpService.h"

using namespace ZandorraSDK;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct CoreServiceTest : CoreTest {
    // Sets what the native library answers to a method, whose calls are noted.
    void SetNative(const std::string& method, const std::string& answer)
    {
        // The handler is called long after this method has returned, so it copies the name and the
        // answer. The list of calls it reaches through the fixture. A method that was never set
        // has no answer here, which some tests use.
        DeviceServices::SetNative(
            "com.zandorra.core.CoreInteractor." + method, [=, this](const auto& arguments) {
                calls.push_back(method + "(" + Join(arguments, ", ") + ")");
                return answer;
            });
    }

    // Makes parameters p0, p1 and so on, each with its own number as value. Different names
    // matter, since the limit is about how many there are.
    static CustomParams Params(int32_t count)
    {
        CustomParams params;
        for (int32_t i = 0; i < count; ++i)
            params.Put(fmt::format("p{}", i), i);
        return params;
    }

    std::vector<std::string> calls;
};

}

TEST_F(CoreServiceTest, RefusesWhatTheServerWouldNotTake)
{
    Finish(core.Init());
    Finish(Get<EventSender>().Start());
    settings.Test.Analytics = "";
    // Each case is refused for one reason, and the log must tell which. The name of the kit's own
    // event is recognised in capitals too, while a parameter may neither take a reserved name nor
    // have a blank or nothing as its name.
    const struct {
        const char* name;
        CustomParams params;
        const char* reason;
    } cases[] = {
        {"APPOPEN", {},
            "event name has not been permitted for custom event. Cannot save and send event : "
            "eventName = APPOPEN : eventData = {"},
        {"a", Params(901),
            "custom params limit has been reached. Cannot save and send event : eventName = a : size = 901"},
        {"a", CustomParams().Put("platform", 1), "forbidden parameter's name"},
        {"a", CustomParams().Put("level id", 1), "forbidden parameter's name"},
        {"a", CustomParams().Put("", "x"), "forbidden parameter's name"},
        {"", {}, "there is no event name"},
    };
    for (const auto& [name, params, reason] : cases) {
        core.SendEvent(name, params);
        EXPECT_THAT(Logged(), HasSubstr(std::string("ERROR - ") + reason));
    }
    // The last argument asks for the previous account, and nobody was signed in before.
    core.SendEvent("a", {}, true);
    EXPECT_THAT(Logged(), HasSubstr("there is no previous token"));
    EXPECT_TRUE(Queued().empty());

    // The other side of two limits: 900 parameters still pass, and an underscore makes the name a
    // different one from the kit's.
    core.SendEvent("App_Open", Params(900));
    EXPECT_EQ(Queued().size(), 1);
}

TEST_F(CoreServiceTest, WhileTheAccountChangesOnlyTheKitReports)
{
    core.Init();
    auto& analytics = Get<AnalyticsManager>();
    // An event sent by the game while the block lasts is lost, not put off: "a" doesn't turn up
    // after the block has ended. What the manager itself reports, as AppOpen, passes.
    analytics.SetEventsBlocked(true);
    core.SendEvent("a");
    analytics.AppOpen();
    analytics.SetEventsBlocked(false);
    core.SendEvent("b");
    WaitUntilSent();
    EXPECT_THAT(Sent(), ElementsAre("AppOpen b"));
}

TEST_F(CoreServiceTest, AnEventMayCountForThePreviousAccount)
{
    core.Init();
    auto& analytics = Get<AnalyticsManager>();
    // The manager asks for fresh purchase data through this event, and the answer ends up in the
    // events as iapData.
    analytics.UPDATE_REQUIRED.Add(&analytics, [&] { analytics.SetIapJsonString(R"({"gems":5})"); });
    storage.Change([](CoreLocalData& data) {
        data.current.gameUseId = "Ada";
        data.current.ab = 2; // a test number without a group is left out
    });
    core.SendEvent("a");
    // The old account must be saved before the new one signs in, because SignIn overwrites token
    // and user number in the current data. Later "b" is sent with what was saved here.
    storage.Change(&CoreLocalData::SavePreviousAccountData);
    analytics.ClearAccountData();
    SignIn("bob", 6);
    core.SendEvent("b", {}, true);
    core.SendEvent("c");
    WaitUntilSent();

    // "b" was sent after the change but travels with "a", as both belong to the first account.
    // Only "c" goes out for the new one.
    EXPECT_THAT(Sent(), ElementsAre("a b", "c"));
    auto batches = service.Batches();
    EXPECT_EQ(batches[0].e[1].coreData.gameUserId, "Ada");
    EXPECT_EQ(batches[0].e[1].coreData.installUid, storage.Data().installUid);
    EXPECT_EQ(batches[0].e[1].iapData.Text(), R"({"gems":5})");
    // SignIn sets no game user, so an empty name shows that the old one was cleared and doesn't
    // leak into the new account's events.
    EXPECT_EQ(batches[1].e[0].coreData.gameUserId, "");
    EXPECT_THAT(service.server.Requests()[0].body, testing::Not(HasSubstr("\"ab\"")));
}

TEST_F(CoreServiceTest, TakesOverWhatTheNativeLibraryKept)
{
    SetNative("initSDK", "");
    SetNative("setLogEnabled", "");
    SetNative("getFullCoreJsonString", R"({"iid":"old install","ord":41,"current_token":"ada","aid":"ad"})");
    // The events are packed twice: a list of texts, each of which is the JSON of one event.
    SetNative("getNextEvents", ToJson(List<String>{ToJson(AnalyticsEventData{.currentToken = "ada"})}));
    SetNative("deleteAllEvents", "");
    settings.Test.Analytics = "";

    // Init is only begun here. It stays open until the library reports back through
    // onInitFinished, and nothing else is asked of the library before that.
    auto start = core.Init();
    EXPECT_THAT(calls, ElementsAre(testing::StartsWith("initSDK")));
    EXPECT_FALSE(start.IsDone()); // the library takes its time
    Send("CoreInteractor", "onInitFinished", "OK");
    EXPECT_TRUE(start.IsDone());
    EXPECT_EQ(storage.Data().installUid, "old install");
    core.SendEvent("a");
    // Counting goes on from the library's 41, so the first event of the kit gets 42.
    EXPECT_EQ(storage.Data().lastOrder, 42);
    EXPECT_THAT(calls, ElementsAre("initSDK(CoreInteractor, 0, true, 5.9.0, 1.0.0, Software, false, false)",
                           "getFullCoreJsonString()", "getNextEvents(10000)"));
    Finish(Get<EventSender>().Start());
    // The library is told to delete its events only when the sender's start takes them over, not
    // when they are fetched. Until then they still exist in the old place.
    EXPECT_EQ(calls.back(), "deleteAllEvents()");
    // One event from the library and "a".
    EXPECT_EQ(Queued().size(), 2);
    EXPECT_TRUE(Files::Exists(Files::PersistentPath() + "/zandorra/db/events"));

    calls.clear();
    SetNative("getFullCoreJsonString", R"({"iid":"newer install","ord":7,"aid":"new ad"})");
    core.Init();
    // On a later start the stored install id wins over the library's, while the advertising id is
    // taken anew. Two calls are enough now instead of three.
    EXPECT_EQ(storage.Data().installUid, "old install");
    EXPECT_EQ(storage.Data().advertisingId, "new ad");
    EXPECT_EQ(calls.size(), 2);
    core.SetLogEnabled(false);
    EXPECT_EQ(calls.back(), "setLogEnabled(true)");
    // The library's answers contain the token, but the log must not show it.
    EXPECT_THAT(Logged(), testing::Not(HasSubstr("\"ada\"")));
}

TEST_F(CoreServiceTest, LearnsTheAdvertisingIdAsSoonAsThePlayerAllowsIt)
{
    storage.Change([](CoreLocalData& data) { data.isLimitAdTracking = true; });
    SetNative("getAdvertisingId", "ad");
    // The library would give the id, but has no answer to whether tracking is limited. That counts
    // as a no, just like the clear "true" further down: the id stays empty in both cases.
    core.UpdateAdvertisingId(); // nobody knows whether it is allowed
    SetNative("isLimitAdTracking", "true");
    core.UpdateAdvertisingId();
    EXPECT_EQ(storage.Data().advertisingId, "");

    SetNative("isLimitAdTracking", "false");
    core.UpdateAdvertisingId();
    EXPECT_EQ(storage.Data().advertisingId, "ad");
    EXPECT_FALSE(storage.Data().isLimitAdTracking);
}

TEST_F(CoreServiceTest, TheNativeLibraryKnowsTheDeviceBetter)
{
    auto& system = Get<SystemDataManager>();
    system.Init();
    AnalyticsSystemData data = system.CreateAnalyticsSystemData();
    // Without an answer from the library the kit fills in what it can find out itself, such as the
    // width of the window.
    EXPECT_EQ(data.osPlatfrom, 5);
    EXPECT_EQ(data.batteryLevel, "-100");
    EXPECT_EQ(data.screenWidth, 720);

    SetNative("getFullSystemJsonString", R"({"osVersion":"14","osPlatfrom":1,"isWifi":true,"bhash":5})");
    system.Init();
    // The data is a copy made at the time of the call, so it must be created again after Init.
    data = system.CreateAnalyticsSystemData();
    EXPECT_EQ(data.osPlatfrom, 1);
    EXPECT_EQ(data.osVersion, "14");
    EXPECT_EQ(data.batteryLevel, "-100");
    // The library's record replaces the kit's own as a whole. It says nothing of the screen, so
    // the width is 0 and no longer 720.
    EXPECT_EQ(data.screenWidth, 0);
    EXPECT_EQ(system.GetBhash(), 5);
}

TEST_F(CoreServiceTest, AServerSaysWhereThePlayerCameFrom)
{
    int updates = 0;
    core.MEDIA_SOURCE_UPDATED.Add(&core, [&] { ++updates; });
    auto& told = Get<UdpService>().CUSTOM_EVENT_RECEIVED;
    told.Invoke("MediaSourceUpdated", R"({"ms":"friend","mc":"spring"})");
    // Valid JSON that is no object, and JSON that breaks off, must neither change the stored
    // source nor count as an update.
    for (const char* nothing : {"null", "{", "5"})
        told.Invoke("MediaSourceUpdated", nothing);
    // An event of another name is ignored even if its content would fit.
    told.Invoke("offers.logic.progress", R"({"ms":"shop"})");
    EXPECT_EQ(storage.Data().current.mediaSource, "friend");
    EXPECT_EQ(storage.Data().current.mediaCampaign, "spring");
    EXPECT_EQ(updates, 1);
}

TEST_F(CoreServiceTest, EachStoreHasItsPayment)
{
    using enum Store;
    // The Android store counts only on an Android device outside the browser. There a store that
    // doesn't belong to Android falls back to Google Play. In a browser the device doesn't matter
    // at all.
    const struct {
        KitArrangement arrangement;
        DevicePlatform device;
        Store androidStore;
        PlatformSettings expected;
    } cases[] = {
        {KitArrangement::Device, DevicePlatform::Android, SamsungGalaxy,
            {OsPlatform::Android, SamsungGalaxy, PaymentProvider::SamsungGalaxy}},
        {KitArrangement::Device, DevicePlatform::Android, GooglePlayGames,
            {OsPlatform::Android, GooglePlayGames, PaymentProvider::GooglePlay}},
        {KitArrangement::Device, DevicePlatform::Android, AppStore,
            {OsPlatform::Android, GooglePlay, PaymentProvider::GooglePlay}},
        {KitArrangement::Device, DevicePlatform::Ios, GooglePlay,
            {OsPlatform::Ios, AppStore, PaymentProvider::AppStore}},
        {KitArrangement::Device, DevicePlatform::Other, GooglePlay,
            {OsPlatform::Pc, Unknown, PaymentProvider::PayProGlobal}},
        {KitArrangement::Browser, DevicePlatform::Android, GooglePlay,
            {OsPlatform::Pc, Playgama, PaymentProvider::Playgama}},
    };
    for (const auto& [arrangement, device, androidStore, expected] : cases) {
        settings.Arrangement = arrangement;
        settings.AndroidStore = androidStore;
        App::Build().reportedPlatform = device;
        EXPECT_EQ(settings.GetPlatformSettings(), expected) << NameOf(expected.store);
    }
    // A number without a platform behind it is passed through, and the other fields keep their
    // defaults.
    EXPECT_EQ(settings.GetPlatformSettings(OsPlatform(9)), PlatformSettings{OsPlatform(9)});
}

TEST(UserAgentTest, OneOfTheTwoHasNoBlanksInTheSystemsVersion)
{
    // The rest of both texts depends on the machine, so only the beginning is compared: a blank
    // after the system's name in one, a slash in the other.
    std::string usual = GetDefaultUserAgentString(), core = GetCoreUserAgentString();
    EXPECT_THAT(usual, testing::StartsWith("ZandorraSDK/5.9.0 Engine/1.0 Version/1.0.0 Linux "));
    EXPECT_THAT(core, testing::StartsWith("ZandorraSDK/5.9.0 Engine/1.0 Version/1.0.0 Linux/"));
}

TEST_F(CoreServiceTest, AnEventLeavesOutWhatIsNotKnown)
{
    LevelAttemptInfo info{.BundleVersion = 7, .Gross = 1.5};
    // Fields that were never set are left out, so setting LevelVer afterwards adds exactly one.
    EXPECT_EQ(CustomParams::Of(info).Size(), 24);
    info.LevelVer = 3;
    CustomParams params = CustomParams::Of(info);
    EXPECT_EQ(params.Size(), 25);
    // Whole numbers and fractions go to separate maps, and the name of a parameter can differ from
    // that of the field.
    EXPECT_EQ(params.mapLong.Get("BundleVer"), 7);
    EXPECT_EQ(params.mapDouble.Get("Gross"), 1.5);
    EXPECT_EQ(CustomParams::Of(Purchase{}).Size(), 1);
}
