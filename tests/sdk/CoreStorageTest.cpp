/*
 * Checks where the player's record is kept in each arrangement: in a protected file on a device,
 * on a server for a cloud game, in the preferences for a browser game. A local server gives the
 * answers that a test has lined up and remembers the requests, so a test can compare both the
 * record and the whole talk with the server. Settings and player are set before anything is
 * loaded.
 */
#include "sdk/core/CoreStorage.h"

#include "engine/net/LocalServer.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "sdk/KitTest.h"

using namespace ZandorraSDK;
using testing::ElementsAre;

struct CoreStorageTest : KitTest {
    CoreStorageTest()
    {
        settings.Test.Storage = server.Url();
        settings.ApplicationId = 7;
        storage.Player = {.token = "ada"};
    }

    void Rename(const char* name)
    {
        storage.Change([=](CoreLocalData& data) { data.current.gameUseId = name; });
    }

    // "path body" of each request.
    std::vector<std::string> Requests() const
    {
        std::vector<std::string> requests;
        for (const auto& request : server.Requests())
            requests.push_back(request.path + " " + request.body);
        return requests;
    }

    LocalServer server;
    CoreStorage& storage = Get<CoreStorage>();
};

TEST_F(CoreStorageTest, KeepsTheRecordOnTheDevice)
{
    storage.Change([](CoreLocalData& data) { data.sessionStartTime = 5; });
    storage.Change([](CoreLocalData& data) { data.sessionFinishTime = 6; });
    const KitFile file{.name = "zandorra/db/local", .password = &KitPasswords::Core};
    // There is no step in between, so Change must have written the file by itself. Only fields
    // that were set appear, under their names in JSON.
    EXPECT_EQ(Get<KitFiles>().Read<Json>(file)->Text(), R"({"Start":5,"finishSessionTime":6})");
}

TEST_F(CoreStorageTest, ACloudGameSendsOnlyWhatHasChanged)
{
    settings.Arrangement = KitArrangement::CloudGame;
    Rename("nobody"); // not sent, because the server's data must be loaded first
    // Answers are lined up before the request they belong to.
    server.Answer({.body = R"({"ord":4,"gid":"Ada"})"});
    EXPECT_TRUE(Finish(storage.Load()));
    EXPECT_EQ(storage.Data().lastOrder, 4);

    // The server's record already has this name, so there is no difference to send.
    Rename("Ada"); // nothing new
    server.Answer({.status = 500});
    Rename("Eve");
    // The first update is refused, so its change must be sent once more. The loop meanwhile sets
    // the order from 4 to 0, and the third request therefore carries both changes. The 0 is sent
    // as well, because it differs from what was loaded.
    while (server.Requests().size() < 3) {
        runtime.Step();
        storage.Change([](CoreLocalData& data) { data.lastOrder = 0; });
    }
    EXPECT_THAT(
        Requests(), ElementsAre(R"(/fbcloud/load {"app":7,"fbt":"ada"})",
                        R"(/fbcloud/update {"app":7,"fbt":"ada","data":{"gid":"Eve"}})",
                        R"(/fbcloud/update {"app":7,"fbt":"ada","data":{"ord":0,"gid":"Eve"}})"));
}

TEST_F(CoreStorageTest, ACloudGameNeedsItsServer)
{
    settings.Arrangement = KitArrangement::CloudGame;
    server.Answer({.status = 500});
    // A cloud game fails to load here, where a browser game would go on with its preferences.
    EXPECT_FALSE(Finish(storage.Load()));
}

TEST_F(CoreStorageTest, ABrowserGameDoesWithoutItsServer)
{
    settings.Arrangement = KitArrangement::Browser;
    EXPECT_TRUE(Finish(storage.Load())); // no kind of service: nobody to ask
    Rename("Ada");
    EXPECT_EQ(Preferences::GetText("local"), R"({"gid":"Ada"})");

    storage.Player.serviceType = "page";
    server.Answer({.body = R"({"gid":"Eve"})"});
    EXPECT_TRUE(Finish(storage.Load()));
    EXPECT_EQ(storage.Data().current.gameUseId, "Eve");

    server.Answer({.status = 500});
    EXPECT_TRUE(Finish(storage.Load()));
    // The server fails, so the record comes from the preferences. These still say "Ada", since
    // "Eve" was loaded but never written there.
    EXPECT_EQ(storage.Data().current.gameUseId, "Ada");
    Rename("Bob");
    EXPECT_EQ(Preferences::GetText("local"), R"({"gid":"Bob"})");
    // Both requests are loads: renaming wrote to the preferences and sent nothing.
    EXPECT_EQ(Requests(), std::vector<std::string>(2, R"(/storage/load {"app":7,"tkn":"ada","srv":"page"})"));
}

TEST_F(CoreStorageTest, TheHostsSettingsTellWhoPlays)
{
    // The file must be in place before the new context is initialized, which takes its settings
    // from there.
    App::SettingsFile() = root.path + "/host.json";
    Files::Write(App::SettingsFile(),
        R"({"Arrangement":"Browser","Player":{"token":"eve","serviceType":"page","serviceData":[1]}})");
    Context hosted;
    hosted.Install<KitExtension>();
    hosted.Initialize();
    hosted.Get<ZandorraSettings>()->Test.Storage = server.Url();
    server.Answer({.body = R"({"gid":"Eve"})"});
    EXPECT_TRUE(Finish(hosted.Get<CoreStorage>()->Load()));
    // The application is 0, because the fixture set 7 only in its own context. The service data is
    // handed on as it was given.
    EXPECT_THAT(Requests(), ElementsAre(R"(/storage/load {"app":0,"tkn":"eve","srv":"page","d":[1]})"));
}
