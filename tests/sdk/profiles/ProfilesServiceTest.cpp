/*
 * Checks how player profiles are loaded, cached and written back, against a local profile server.
 * Types declare the paths of their fields, and from these the service builds its questions and
 * finds the differences it has to write. Answers queued with Server.Answer are used up in order,
 * one per request, so a test must know how many requests a call makes: Init first asks for the
 * settings and then for the profile. The recency and advertising services are installed alongside
 * because they read the same profile and must forget it with the account.
 */
#include "sdk/profiles/ProfilesService.h"

#include "sdk/gameservices/GameServicesTest.h"
#include "sdk/profiles/ProfilesModuleAnalytics.h"
#include "services/ProfileStoreService.h"

using namespace ZandorraSDK;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Progress : ProfileInfoBase {
    int32_t Level = 1;

    // The path is relative: inside Player this field becomes "data.progress.level".
    FIELDS(ProfileInfoBase, FIELD(Level, "level"))
};

struct Player : ProfileInfoBase {
    int64_t Uid = 0;
    String Name;
    Progress Steps;

    FIELDS(ProfileInfoBase, FIELD(Uid, "uid"), FIELD(Name, "data.name"), FIELD(Steps, "data.progress"))
};

struct Card : ProfileInfoBase {
    static constexpr const char* preset = "card";

    String Name;

    FIELDS(ProfileInfoBase, FIELD(Name, "data.name"))
};

struct ProfilesServiceTest : GameServicesTest {
    // The members are installed before this body runs, so the address is set here and management
    // starts only afterwards.
    ProfilesServiceTest()
    {
        settings.Test.Profiles = service.Url();
        management.Init();
    }

    Player Own() { return *Finish(profiles.GetProfile<Player>()).Data; }

    // How many requests it takes.
    size_t Asked(const std::function<void()>& read) const
    {
        // Counts what reached the server during the call, so the reading must be finished inside
        // it.
        size_t before = service.Server.Requests().size();
        read();
        return service.Server.Requests().size() - before;
    }

    // Needs at least one request to have been made.
    std::string LastQuestion() const { return service.Server.Requests().back().body; }

    std::string Names(Task<ProfilesService::Answer<List<Player>>> task)
    {
        std::string names;
        auto answer = Finish(task);
        for (const Player& player : *answer.Data)
            names += player.Name + " ";
        return names;
    }

    void Write(const char* name)
    {
        EXPECT_TRUE(Finish(profiles.SetData({{"data.name", Json::Of(String(name))}})).Success);
    }

    ProfileStoreService service;
    ProfilesService& profiles = Install<ProfilesService>();
    ProfilesRecencyService& recency = Install<ProfilesRecencyService>();
    ProfilesModuleAnalytics& habits = Install<ProfilesModuleAnalytics>();
};

}

TEST_F(ProfilesServiceTest, ChangesAFieldAndChangesItBack)
{
    EXPECT_TRUE(Finish(profiles.Init()).Success);
    Player player = Own();
    for (const char* name : {"Eve", "Ada"}) {
        player.Name = name;
        EXPECT_TRUE(Finish(profiles.SetData(player)).Success);
    }
    Write("Eve");
    Write("Ada");
    constexpr const char *eve = R"({"set":{"data.name":"Eve"}})", *ada = R"({"set":{"data.name":"Ada"}})";
    // Each write is compared with the one before it and not with the profile as loaded. Otherwise
    // "Ada", the name at the start, would seem unchanged and never be sent back. Objects and
    // single paths follow the same rule.
    EXPECT_THAT(service.Writes(), ElementsAre(eve, ada, eve, ada));
}

TEST_F(ProfilesServiceTest, WritesOnlyWhatHasChanged)
{
    Finish(profiles.Init());
    Write("Eve");
    Player player = Own();
    EXPECT_EQ(player.Name, "Eve");
    player.Steps.Level = 4;
    Finish(profiles.SetData(player));
    // The name in this object equals the one just written, so the changed level goes alone.
    EXPECT_EQ(service.Writes().back(), R"({"set":{"data.progress.level":4}})");
    Write("Eve");
    // A write that changes nothing still reaches the server, with an empty set.
    EXPECT_EQ(service.Writes().back(), R"({"set":{}})");
}

TEST_F(ProfilesServiceTest, ComparesNothingWithAnAnswerOlderThanTheLastWrite)
{
    Finish(profiles.Init());
    // This answer is held back until Release, so it arrives after the write of "Eve" and carries
    // the name from before it.
    service.Server.Answer({200, R"({"uid":5,"data":{"name":"Ada"}})", {}, LocalServer::Reply::ComesLate});
    auto late = profiles.GetProfile<Player>({}, true);
    Write("Eve");
    service.Server.Release();
    Finish(late);
    Write("Ada");
    EXPECT_EQ(service.Writes().size(), 2);
    // The server holds "Eve" by now. Had the late answer counted as the known state, "Ada" would
    // look unchanged and this set would be empty.
    EXPECT_EQ(service.Writes().back(), R"({"set":{"data.name":"Ada"}})");
}

TEST_F(ProfilesServiceTest, WritesEverythingBeforeItKnowsTheProfile)
{
    Finish(profiles.SetData(Player()));
    // With nothing to compare, defaults are sent too, and the empty name goes as null.
    EXPECT_EQ(service.Writes().back(), R"({"set":{"uid":0,"data.name":null,"data.progress.level":1}})");
}

TEST_F(ProfilesServiceTest, AsksOnlyForWhatItDoesNotKnow)
{
    Finish(profiles.Init());
    // Init has brought the player's own profile, so reading it costs no request.
    EXPECT_EQ(Asked([&] { EXPECT_EQ(Own().Steps.Level, 3); }), 0);
    // 5 is known already, so the question names 8 and 9. Nobody has the id 9, so it is left out of
    // the answer, which otherwise keeps the order of the ids asked for.
    EXPECT_EQ(Asked([&] { EXPECT_EQ(Names(profiles.GetProfiles<Player>({8, 9, 5})), "Cleo Ada "); }), 1);
    EXPECT_THAT(LastQuestion(), HasSubstr(R"({"uids":[8,9],"fields":["uid","data.name",)"));
    EXPECT_EQ(Asked([&] { EXPECT_EQ(Names(profiles.GetProfiles<Player>({5, 8})), "Ada Cleo "); }), 0);
    // The last argument skips what is cached.
    EXPECT_EQ(Asked([&] { Names(profiles.GetProfiles<Player>({5, 8}, true)); }), 1);
    EXPECT_EQ(Asked([&] { EXPECT_EQ(Names(profiles.GetProfilesByTag<Player>("all")), "Ada Bob Cleo "); }), 1);

    // A request without a list of fields always asks the server, because the kit can't know all fields.
    EXPECT_EQ(Asked([&] { Finish(profiles.GetProfile({}, ProfileFields())); }), 1);
    // Without a uid the question is about the player's own profile.
    EXPECT_EQ(LastQuestion(), R"({"fields":null})");

    management.ForceReinit();
    EXPECT_EQ(Finish(profiles.GetProfile<Card>(7)).Data->Name, "Bob");
    // The type names a preset, but this question lists its fields.
    EXPECT_EQ(LastQuestion(), R"({"uid":7,"fields":["data.name"]})");
}

TEST_F(ProfilesServiceTest, AsksAgainForWhatIsTooOld)
{
    // Answers the request for the settings. A negative cache time makes every profile too old at
    // once, so even the player's own is asked for again.
    service.Server.Answer({200, R"({"hash":"2","settings":{"cacheTime":-1,"flags":{"data.name":3}}})"});
    Finish(profiles.Init());
    EXPECT_EQ(Asked([&] { Own(); }), 1);
}

TEST_F(ProfilesServiceTest, ReadsWhatItCanOfAProfile)
{
    // Parts of the wrong type are passed over and keep their defaults, here the analytics and the
    // name. An object may also come as a string of JSON, and 4.0 will do for a whole number.
    service.Server.Answer(
        {200, R"({"uid":5,"analytics":7,"data":{"name":[1],"progress":"{\"level\":4.0}"}})"});
    auto answer = Finish(profiles.GetProfile<Player>());
    EXPECT_TRUE(answer.Success);
    EXPECT_TRUE(answer.Data->Name.empty());
    EXPECT_EQ(answer.Data->Steps.Level, 4);

    // Nested keys are joined into paths. The level is given twice, and the key with the dot, 1,
    // wins over the 2 inside the string, which still adds max. The note stays text, because it
    // holds no object.
    service.Server.Answer({200, R"({"uid":5,"data":{"progress.level":1,"progress":"{\"level\":2,\"max\":9}",
        "bag":{"a":1},"note":"\"hi\""}})"});
    ProfileInfo info = *Finish(profiles.GetProfile({}, {.Paths = {"data"}}, true)).Data;
    EXPECT_EQ(ToJson(info.Data),
        R"({"data.progress.level":1,"data.progress.max":9,"data.bag":{"a":1},"data.note":"\"hi\""})");
    EXPECT_EQ(info.TryGetField<int32_t>("data.progress.max"), 9);
    // A value of another type gives nothing, just as a missing field does.
    EXPECT_EQ(info.TryGetField<int32_t>("data.bag"), std::nullopt);
    EXPECT_EQ(info.TryDeserializeField<String>("data.note"), "hi");
    EXPECT_EQ(info.TryGetField<int32_t>("data.gold"), std::nullopt);
    EXPECT_THAT(Logged(), HasSubstr("Can't find field data.gold for Profile:5"));
}

TEST_F(ProfilesServiceTest, EndsWithWhatItHasWhenNothingHasChanged)
{
    Finish(profiles.Init());
    // A 304 carries no body, so the answer is built from the cache and still counts as a success.
    service.Server.Answer({304});
    EXPECT_EQ(Finish(profiles.GetProfile<Player>({}, true)).Data->Name, "Ada");
    service.Server.Answer({304});
    EXPECT_EQ(Names(profiles.GetProfiles<Player>({5}, true)), "Ada ");

    // Two answers, one for the settings and one for the profile.
    service.Server.Answer({304});
    service.Server.Answer({304});
    EXPECT_TRUE(Finish(profiles.ForceReinit()).Success);
}

TEST_F(ProfilesServiceTest, StartsAgainAfterAFailure)
{
    // Three failures in a row use up the attempts, and Init gives up.
    for (int32_t attempt = 0; attempt < 3; ++attempt)
        service.Server.Answer({500});
    EXPECT_EQ(Finish(profiles.Init()).ServerError, GameServerError::NetworkError);
    // Now the settings pass and the profile is refused. Neither failure keeps a later Init from
    // succeeding.
    service.Server.Answer({304});
    service.Server.Answer({400, R"({"code":3})"});
    EXPECT_EQ(ProfilesError(Finish(profiles.Init()).Refusal), ProfilesError::AccessRestricted);
    EXPECT_FALSE(profiles.IsInitialized());
    EXPECT_TRUE(Finish(profiles.Init()).Success);
    EXPECT_EQ(profiles.UserProfile()->Core->Debug.Get("*"), 31);
}

TEST_F(ProfilesServiceTest, LeavesNothingToTheNextPlayer)
{
    Finish(profiles.Init());
    Write("Eve");
    habits.AddAdOrder(1);
    recency.AddOrder({.Usd = 4, .Time = timer->Now});
    account->UserId = 6;
    // The id is changed before the event, so the services find the new player when they hear of
    // it.
    events.ACCOUNT_CHANGED.Invoke({});
    EXPECT_TRUE(profiles.UserProfile().IsNull());
    EXPECT_EQ(habits.GameDay(), 0);
    EXPECT_EQ(habits.GetAdData().AdRevenueCount, 0);
    EXPECT_EQ(recency.GetRecency(), 0);
    // Player 5 was cached under the former account and has to be asked for again.
    EXPECT_EQ(Asked([&] { Finish(profiles.GetProfile<Player>(5)); }), 1);
}

TEST_F(ProfilesServiceTest, CountsWhatAdvertisementsBring)
{
    habits.AddAdOrder(0.25);
    habits.AddAdOrder(0.5);
    // Revenue for a thousand shows: 0.75 / 2 * 1000. With no shows at all the result is 0 and not
    // a division by zero.
    EXPECT_EQ(habits.GetAdData().Ecpm(), 375);
    EXPECT_EQ(habits.GetAdCacheData().Ecpm(), 0);

    Finish(profiles.Init());
    EXPECT_EQ(habits.GameDay(), 9);
    EXPECT_EQ(habits.GetAdData().AdRevenue, 1);
    habits.AddAdCache(0.5);
    // The service writes this by itself some time later, so the test steps until the write has
    // arrived.
    StepUntil([&] { return !service.Writes().empty(); });
    EXPECT_EQ(service.Writes().back(),
        R"({"set":{"analytics.client.adCacheRevenue":0.5,"analytics.client.adCacheCount":1}})");
}

TEST_F(ProfilesServiceTest, PredictsOnlyWhatStillHolds)
{
    service.Server.Answer({304});
    service.Server.Answer({200, R"({"uid":5,"analytics":{
        "predictions":{"churn":{"v":1,"expiresAt":"2024-05-06T07:08:08Z"},
            "pays":{"v":2,"expiresAt":"2024-05-06T07:08:09Z"}},
        "ads":{"churn":{"v":3,"expiresAt":"2024-06-01T00:00:00Z"},"pays":{"v":4,"expiresAt":"2024-06-01T00:00:00Z"}}}})"});
    Finish(profiles.Init());
    auto items = habits.GetAnalyticsData();
    // It is 07:08:09. The prediction for churn ended a second ago, so the one under ads takes
    // over. The one for pays ends at this very second, still holds, and goes before the 4 under
    // ads.
    EXPECT_EQ(items.Get("churn").Value, 3);
    EXPECT_EQ(items.Get("pays").Value, 2);
}
