/*
 * Tests what GameService gives to the services built on it, using a small ClubService and a local
 * server. An answer is sorted into success, a refusal by the game's own code or a server error,
 * and Join's failures reach both FAILED and analytics. Other tests follow the start: Init shares
 * an attempt that is still running, ForceReinit needs an earlier success, and a change of account
 * drops a pending request but lets a pending start go on for the new player.
 */
#include "sdk/gameservices/GameService.h"

#include "engine/net/LocalServer.h"
#include "engine/platform/App.h"
#include "sdk/gameservices/GameServicesTest.h"

using namespace ZandorraSDK;
using enum GameServerError;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

ENUM(ClubError, (None), (NotFound, -1));
RECORD(ClubRequest, Record, (int32_t) Limit);
RECORD(Club, Record, (String) Name);

struct ClubSettings : GameSettings {
    int32_t Size = 0;

    FIELDS(GameSettings, FIELD(Size))
};

// "Clubs" gives the event name ClubsError and is matched with the switch "clubs", and the host
// pointer sends the requests to settings.Test.Friends. PostInit sends one Find, so the tests can
// count starts by counting requests.
struct ClubService final : GameService<ClubError> {
    ClubService() : GameService({"Clubs", "1.0.0", &KitHosts::Friends}) {}

    // The second argument ends the request's path, the third is the trigger named in reports.
    Get<Club> Find{this, "find", "Find"};
    Post<ClubRequest, Club> Join{this, "join", "Join"};
    Post<ClubRequest> Leave{this, "leave", "Leave"};

    Task<GameResult> PostInit() override { co_return co_await Find(); }
    void ResetService() override { ++resets; }

    int resets = 0;
};

struct GameServiceTest : GameServicesTest {
    GameServiceTest()
    {
        settings.Test.Friends = server.Url("/v1/");
        management.Init();
    }

    LocalServer server;
    ClubService& clubs = Install<ClubService>();
};

}

TEST_F(GameServiceTest, JudgesEveryAnswerTheSameWay)
{
    // The code in a 400 body is the game's refusal, and one that the enum doesn't know is reported
    // as its number, 7. With a 500 the code is ignored, so the refusal stays 0. A 200 with an
    // unreadable body counts as a server error, but an empty one as success without data.
    const struct {
        LocalServer::Reply reply;
        bool success;
        GameServerError serverError = NoError;
        int32_t refusal = 0;
        std::string reported = "";
    } cases[] = {
        {{200, R"({"Name":"Chess"})"}, true},
        {{200, ""}, true},
        {{304}, true},
        {{400, R"({"code":-1,"msg":"x"})"}, false, NoError, -1, "NotFound"},
        {{400, R"({"code":7})"}, false, NoError, 7, "7"},
        {{400, ""}, false, NoError, 0, "None"},
        {{500, R"({"code":7})"}, false, InternalServerError, 0, "InternalServerError"},
        {{200, "<html>"}, false, InternalServerError, 0, "InternalServerError"},
        {{.fault = LocalServer::Reply::HangsUp}, false, NetworkError, 0, "NetworkError"},
    };
    std::string heard;
    clubs.FAILED.Add(&clubs, [&](std::string_view trigger, std::string_view error) {
        heard = fmt::format("{} {}", trigger, error);
    });
    for (const auto& [reply, success, serverError, refusal, reported] : cases) {
        heard.clear();
        analytics->Events.clear();
        server.Answer(reply);
        auto answer = Finish(clubs.Join({.Limit = 5}));
        EXPECT_EQ(answer.Success, success) << reply.body;
        EXPECT_EQ(answer.ServerError, serverError) << reply.body;
        EXPECT_EQ(answer.Error(), ClubError(refusal)) << reply.body;
        EXPECT_EQ(answer.Data.IsNull(), answer.Data->Name != "Chess");
        EXPECT_EQ(heard, reported.empty() ? "" : "Join " + reported);
        EXPECT_EQ(analytics->Events.size(), !reported.empty());
    }
    EXPECT_EQ(server.Requests()[0].path, "/v1/join");
    EXPECT_EQ(server.Requests()[0].body, R"({"Limit":5})");
}

TEST_F(GameServiceTest, ReportsWhatFailed)
{
    // OsPlatform in the expected text comes from this and NtpTime from the fixed clock of
    // TestTimer, so the whole event can be compared.
    App::Build().reportedPlatform = DevicePlatform::Other;
    server.Answer({400, R"({"code":-1})"});
    Finish(clubs.Leave({}));
    EXPECT_THAT(analytics->Events,
        ElementsAre(
            R"(ClubsError {"i":{"OsPlatform":5,"NtpTimeReliable":1},"d":{},)"
            R"("s":{"Trigger":"Leave","Error":"NotFound","NtpTime":"2024-05-06 07:08:09.000"},"t":{}})"));
}

TEST_F(GameServiceTest, DropsWhatTheFormerPlayerAskedFor)
{
    server.Answer({200, R"({"Name":"Chess"})"});
    auto call = clubs.Find();
    // The reply itself is good; the call fails because the player changes before it is taken in.
    account->UserId = 6;
    events.ACCOUNT_CHANGED.Invoke({});
    auto answer = Finish(call);
    EXPECT_EQ(answer.ServerError, NetworkError);
    EXPECT_TRUE(answer.Data.IsNull());
    EXPECT_EQ(clubs.resets, 1);
}

TEST_F(GameServiceTest, AsksForSettingsOnlyWhenTheyHaveChanged)
{
    auto read = [&](LocalServer::Reply reply) {
        server.Answer(std::move(reply));
        auto answer = Finish(clubs.ReadSettings<ClubSettings>("gs.clubs"));
        return fmt::format(
            "{} {} {}", server.Requests().back().path, answer.Data->Size, NameOf(answer.ServerError));
    };
    // The hash of the last settings goes along with the next request, its & escaped as %26. After
    // a 304 Size is 0, so a caller has to keep the settings it read before. A failed read keeps
    // the hash, and ForceReinit forgets it.
    EXPECT_EQ(read({200, R"({"hash":"a&b","Size":3})"}), "/v1/Settings/gs.clubs 3 NoError");
    EXPECT_EQ(read({304}), "/v1/Settings/gs.clubs?hash=a%26b 0 NoError");
    // Unlike in the table of Join's answers, a 400 with a code is a server error here, and it
    // isn't sent to analytics.
    EXPECT_EQ(read({400, R"({"code":3})"}), "/v1/Settings/gs.clubs?hash=a%26b 0 InternalServerError");
    EXPECT_TRUE(analytics->Events.empty());
    management.ForceReinit();
    EXPECT_EQ(read({200, R"({"hash":"c","Size":4})"}), "/v1/Settings/gs.clubs 4 NoError");
}

TEST_F(GameServiceTest, StartsOnceForAllWhoAsk)
{
    server.Answer({400});
    auto first = clubs.Init(), second = clubs.Init();
    EXPECT_FALSE(Finish(first).Success);
    EXPECT_FALSE(Finish(second).Success);
    EXPECT_EQ(server.Requests().size(), 1);
    // Throws because no start has succeeded yet.
    EXPECT_THROW(Finish(clubs.ForceReinit()), std::logic_error);

    EXPECT_TRUE(Finish(clubs.Init()).Success);
    EXPECT_TRUE(clubs.IsInitialized());
    EXPECT_TRUE(Finish(clubs.Init()).Success);
    EXPECT_EQ(server.Requests().size(), 2);

    server.Answer({500}); // a single failure is overcome by asking again
    auto again = clubs.ForceReinit();
    EXPECT_FALSE(clubs.IsInitialized());
    EXPECT_EQ(clubs.resets, 1);
    EXPECT_TRUE(Finish(again).Success);
}

TEST_F(GameServiceTest, StartsForWhoeverPlaysInTheEnd)
{
    auto start = clubs.Init();
    account->UserId = 6;
    events.ACCOUNT_CHANGED.Invoke({});
    EXPECT_TRUE(Finish(clubs.Init()).Success);
    EXPECT_TRUE(Finish(start).Success);
    EXPECT_TRUE(clubs.IsInitialized());
    // One Find belongs to the start for player 5 and one to that for player 6; the first Init
    // still ends in success.
    EXPECT_EQ(server.Requests().size(), 2);
}

TEST_F(GameServiceTest, StartsNothingWhenItIsSwitchedOff)
{
    settings.Test.Configs = server.Url();
    server.Answer({200, R"({"configs":[{"scope":"gameservices","field":"availability",
        "value":[{"type":"clubs","is_enabled":false}]}]})"});
    Finish(configs.FetchConfigs({}));
    EXPECT_TRUE(Finish(clubs.Init()).Success);
    EXPECT_FALSE(clubs.IsInitialized());
    // The one request is the configuration's: Init succeeds without sending Find.
    EXPECT_EQ(server.Requests().size(), 1);
}

TEST_F(GameServicesTest, HasNoServersBeforeItsStart)
{
    ClubService& clubs = Install<ClubService>();
    EXPECT_EQ(Finish(clubs.Find()).ServerError, NetworkError);
    EXPECT_THROW(Finish(clubs.Init()), std::logic_error);

    account->GameToken = {};
    management.Init();
    EXPECT_FALSE(management.IsInitialized());
    EXPECT_THAT(Logged(), HasSubstr("CoreSDK init required"));

    account->GameToken = "game token";
    // With the token back, it is this new and unstarted configuration service that stops the
    // management service.
    Install<RemoteConfigsService>();
    Install<GamesManagementService>().Init();
    EXPECT_THAT(Logged(), HasSubstr("RemoteConfigs init required"));
}
