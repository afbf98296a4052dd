/*
 * Runs RemoteConfigsService against a local ConfigsService and checks what it asks, keeps and
 * forgets. A test fetches, calls ApplyAb where the player's group should take effect, and then
 * reads values through Price, IsRich or GetAbConfig. Replies queued with Answer are used up before
 * the server's usual one, in which price is 10, or 20 for the group PRICES. Restart stands for the
 * next start of the game: a new instance that knows just what the previous one has stored.
 */
#include "sdk/remoteconfigs/RemoteConfigsService.h"

#include "engine/platform/App.h"
#include "engine/platform/Preferences.h"
#include "sdk/files/KitFiles.h"
#include "sdk/gameservices/GameServicesTest.h"
#include "sdk/time/NtpTimer.h"
#include "sdk/udp/UdpService.h"
#include "services/ConfigsService.h"
#include "services/TimeService.h"

using namespace ZandorraSDK;
using testing::HasSubstr;

namespace {

struct RemoteConfigsServiceTest : GameServicesTest {
    RemoteConfigsServiceTest() { settings.Test.Configs = service.Url(); }

    ConfigResponse Fetch(const CustomFields& fields = {}) { return Finish(configs.FetchConfigs(fields)); }

    // Puts a new instance in place of the installed one and waits until it has read what is
    // stored. The tests go on using configs beside it, so the old instance has to stay alive.
    RemoteConfigsService& Restart()
    {
        auto& again = Install<RemoteConfigsService>();
        Finish(again.Init());
        return again;
    }

    // The id is set before the event is raised, so that listeners already find the new player in
    // the account.
    void SignIn(int64_t userId)
    {
        account->UserId = userId;
        events.ACCOUNT_CHANGED.Invoke({});
    }

    // The reset drops fields left by earlier calls, so cash alone decides. One active segment is
    // enough, whatever its name.
    static bool IsRich(RemoteConfigsService& configs, int32_t cash)
    {
        configs.ResetDefaultCheckContext();
        CheckContext& player = configs.GetDefaultCheckContext();
        player.customFields.Put("cash", cash);
        return !player.GetActiveSegments().empty();
    }

    // Gives 0 both for a missing price and for one that can't be read as a number, which is why no
    // test answers with a real price of 0.
    static int32_t Price(RemoteConfigsService& configs)
    {
        return configs.TryParseConfig<int32_t>("price").value_or(0);
    }

    ConfigsService service;
};

}

TEST_F(RemoteConfigsServiceTest, HasAfterARestartWhatCameBefore)
{
    ConfigResponse response = Fetch();
    EXPECT_TRUE(response.success);
    EXPECT_EQ(response.newAbConfig->characterGroupId, "B");
    EXPECT_EQ(Price(configs), 10);
    EXPECT_EQ(analytics->Ab, std::pair(0, 0));

    // The fetched group is held back until this call: the price goes from 10 to 20 and analytics
    // hears of the pair 3 and 12 only now.
    configs.ApplyAb();
    // Restart runs after ApplyAb, so the second instance shows that the applied group, the common
    // values and the segments were all stored.
    for (RemoteConfigsService* running : {&configs, &Restart()}) {
        EXPECT_EQ(Price(*running), 20);
        EXPECT_TRUE(running->TryParseConfig<Json>("rate_us"));
        EXPECT_EQ(running->GetAbConfig()->key, "PRICES");
        EXPECT_TRUE(IsRich(*running, 1000));
        EXPECT_FALSE(IsRich(*running, 999));
    }
    EXPECT_EQ(analytics->Ab, std::pair(3, 12));
}

TEST_F(RemoteConfigsServiceTest, TellsTheServerWhoAsksAndWhatHeHas)
{
    CustomFields fields;
    fields.Put("level", 5);
    // The service uses c and ab itself in its question, so custom fields with these names are left
    // out: c is told as 0 and ab as null, not 99.
    fields.Put("c", 99);
    fields.Put("ab", 99);
    auto told = [&] {
        auto question = service.LastQuestion();
        std::string text;
        for (const char* name : {"level", "$geo", "$abgid", "c", "v", "p", "s", "f", "ab", "$uid"})
            text += fmt::format("{} ", question.Get(name).Text());
        return text;
    };
    Fetch(fields);
    EXPECT_EQ(told(), R"(5 "DE" -1 0 "1.0.0" 1 null 1 null null )");
    EXPECT_THAT(Logged(), HasSubstr("the server can't be told of the custom field c"));
    configs.ApplyAb();
    // Fetch without fields repeats those of the last FetchConfigs, hence level is still 5. The
    // numbers c 7, s 5 and group 12 now tell the server what is already known.
    EXPECT_TRUE(Finish(configs.Fetch()).IsSucceed());
    EXPECT_EQ(told(), R"(5 "DE" 12 7 "1.0.0" 1 5 0 12 null )");

    auto request = service.Server.Requests()[0];
    EXPECT_EQ(request.headers["authorization"], "Token dG9rZW4=");
    EXPECT_TRUE(request.headers["user-agent"].ends_with(" RemoteConfigs/3.3.0"));
}

TEST_F(RemoteConfigsServiceTest, TakesOverWhatHasChanged)
{
    Fetch();
    configs.ApplyAb();
    EXPECT_TRUE(Fetch().newAbConfig.IsNull()); // the same group again
    EXPECT_EQ(Price(configs), 20);

    // An answer names only what has changed. It says nothing of rate_us, and its s has no list l,
    // so both that value and the segments stay as they were. The two prices differ by scope: 11
    // under config, 12 under iap.
    service.Server.Answer({200, R"({"c":8,"configs":[{"scope":"config","field":"price","value":11},
        {"scope":"iap","field":"price","value":12}],"ab":{"id":4,"v":{"price":"x"}},"s":{"n":5}})"});
    EXPECT_EQ(Fetch().newAbConfig->id, 4);
    // A different group ends the old one at once but waits for ApplyAb itself, so in between the
    // common price 11 counts and not the 20 of PRICES.
    EXPECT_TRUE(configs.GetAbConfig().IsNull());
    EXPECT_EQ(Price(configs), 11);
    EXPECT_EQ(configs.TryParseConfig<int32_t>("iap", "price"), 12);
    EXPECT_TRUE(configs.TryParseConfig<Json>("rate_us"));
    EXPECT_TRUE(IsRich(configs, 1000));

    configs.ApplyAb();
    EXPECT_EQ(Price(configs), 11); // the value of the player's group can't be read, so the common one counts

    // Group 5 is offered and then missing from the next answer, which withdraws it before ApplyAb
    // can put it in force. An answer without s also removes the segments, unlike one whose s
    // merely lacks l.
    service.Server.Answer({200, R"({"c":9,"ab":{"id":5}})"});
    Fetch();
    service.Server.Answer({200, R"({"c":9})"});
    Fetch();
    configs.ApplyAb();
    EXPECT_TRUE(configs.GetAbConfig().IsNull());
    EXPECT_FALSE(IsRich(configs, 1000));

    // A segment without a filter holds for everybody, even with no cash at all.
    service.Server.Answer({200, R"({"c":9,"s":{"n":0,"l":[{"id":"everybody"}]}})"});
    Fetch();
    EXPECT_TRUE(IsRich(configs, 0));
}

TEST_F(RemoteConfigsServiceTest, AsksAtTheNextStartForWhatCouldntBeRead)
{
    // The first two starts get a price that is text and a malformed segment filter, so the price
    // reads 0 and nobody is rich. The third gets the server's usual answer, and from then on a new
    // start asks with c 7 and s 5.
    for (int32_t price : {0, 0, 10}) {
        if (price == 0)
            service.Server.Answer({200, R"({"c":7,"configs":[{"scope":"config","field":"price","value":"x"}],
                "s":{"n":5,"l":[{"id":"rich","f":{"$and":7}}]}})"});
        auto& run = Restart();
        Finish(run.FetchConfigs({}));
        EXPECT_EQ(Price(run), price);
        EXPECT_EQ(IsRich(run, 1000), price > 0);
    }
    Finish(Restart().FetchConfigs({}));
    EXPECT_EQ(service.LastQuestion().Get("c").Text(), "7");
    EXPECT_EQ(service.LastQuestion().Get("s").Text(), "5");
}

TEST_F(RemoteConfigsServiceTest, AsksAgainWhenTheServerHasNews)
{
    auto& told = Get<UdpService>().EVENT_RECEIVED;
    told.Invoke({UdpEventId::AbConfigReload}); // before the game has asked
    CustomFields fields;
    fields.Put("level", 5);
    Fetch(fields);
    EXPECT_EQ(service.Server.Requests().size(), 1);

    // The reload of offers comes first and must not be taken for news about configurations. The
    // second request repeats the fields of the first, as the event brings none.
    told.Invoke({UdpEventId::OffersReload});
    told.Invoke({UdpEventId::AbConfigReload});
    StepUntil([&] { return service.Server.Requests().size() == 2; });
    EXPECT_EQ(service.LastQuestion().Get("level").Text(), "5");
}

TEST_F(RemoteConfigsServiceTest, NamesTheTimeServers)
{
    TimeService time;
    // Must be set before Fetch, since the address of the time server reaches NtpTimer through the
    // fetched configuration. The doubled braces are literal ones for fmt.
    service.AnswerWith("config", "ntp_time", fmt::format(R"({{"urls":["{}"]}})", time.Address()));
    Fetch();
    StepUntil([&] { return Get<NtpTimer>().GetTime().isReliable; });
}

TEST_F(RemoteConfigsServiceTest, KeepsWhatItHasWhenTheServerFails)
{
    Fetch();
    // One queued reply makes the whole fetch fail, so a 403 or an unreadable body isn't tried
    // again: a second attempt would get the usual answer and succeed.
    for (const LocalServer::Reply& reply : {LocalServer::Reply{403}, {200, "<html>"}, {200, ""}}) {
        service.Server.Answer(reply);
        EXPECT_FALSE(Fetch().success);
        EXPECT_EQ(Price(configs), 10);
    }
    // A 500 and a broken connection are tried again. Two failures leave the third attempt to
    // succeed, while three use up the attempts and end in NetworkError.
    service.Server.Answer({500});
    service.Server.Answer({.fault = LocalServer::Reply::HangsUp});
    EXPECT_TRUE(Finish(configs.Fetch()).IsSucceed());
    for (int32_t attempt = 0; attempt < 3; ++attempt)
        service.Server.Answer({500});
    EXPECT_EQ(Finish(configs.Fetch()).errorCode, ErrorCode::NetworkError);
}

TEST_F(RemoteConfigsServiceTest, LeavesNothingToTheNextPlayer)
{
    CustomFields fields;
    fields.Put("cash", 1000);
    Fetch(fields);
    configs.GetDefaultCheckContext().customFields = fields;
    service.Server.Answer({200, R"({"c":9,"configs":[{"scope":"config","field":"price","value":99}]})", {},
        LocalServer::Reply::ComesLate});
    // The request is sent for one player and its reply is taken up when another has signed in. It
    // has to fail, or the price 99 would pass to player 6.
    auto late = configs.FetchConfigs(fields);
    service.Server.Release();
    SignIn(6);
    EXPECT_FALSE(Finish(late).success);

    configs.ApplyAb();
    EXPECT_TRUE(configs.GetAbConfig().IsNull());
    // The restarted instance is checked too, because the data of the former player must be gone
    // from storage and not just from memory.
    for (RemoteConfigsService* running : {&configs, &Restart()}) {
        EXPECT_EQ(Price(*running), 0);
        EXPECT_EQ(running->GetDefaultCheckContext().customFields.Find("cash"), nullptr);
        EXPECT_TRUE(running->IsFetchRequired());
    }
    // The remembered fields went with the old player, so cash isn't sent again, and c 0 asks for
    // everything anew.
    Finish(configs.Fetch());
    EXPECT_FALSE(service.LastQuestion().Contains("cash"));
    EXPECT_EQ(service.LastQuestion().Get("c").Text(), "0");
    EXPECT_EQ(Price(configs), 10);
}

TEST_F(RemoteConfigsServiceTest, IgnoresAnswersThatWereOvertaken)
{
    // The first question is answered last. It still reports success, as newer configurations are
    // in place, but its price 1 must not replace the 10.
    service.Server.Answer({200, R"({"c":1,"configs":[{"scope":"config","field":"price","value":1}]})", {},
        LocalServer::Reply::ComesLate});
    auto late = configs.FetchConfigs({});
    EXPECT_TRUE(Fetch().success);
    service.Server.Release();
    EXPECT_TRUE(Finish(late).success);
    EXPECT_EQ(Price(configs), 10);

    // A late answer names only changes. They are useless once the configurations that they belong to are
    // reset.
    service.Server.Answer({200, R"({"c":9})", {}, LocalServer::Reply::ComesLate});
    late = configs.FetchConfigs({});
    configs.ResetAll();
    service.Server.Release();
    EXPECT_FALSE(Finish(late).success);
    configs.ApplyAb();
    EXPECT_TRUE(configs.GetAbConfig().IsNull());
    EXPECT_TRUE(Fetch().success);
    EXPECT_EQ(Price(configs), 10);
}

TEST_F(RemoteConfigsServiceTest, BeginsAnewWithANewVersion)
{
    Fetch();
    configs.ApplyAb();
    // The version is shared by the whole process, so it is set back as soon as the new instance
    // has started. Stored configurations and the group don't outlive a change of version, but the
    // user id 5 does.
    App::Build().version = "1.0.1";
    auto& updated = Restart();
    App::Build().version = "1.0.0";
    EXPECT_EQ(Price(updated), 0);
    EXPECT_TRUE(updated.GetAbConfig().IsNull());
    EXPECT_EQ(updated.GetRuntimeConfig()->Data().userId, 5);
}

TEST_F(RemoteConfigsServiceTest, TakesTheGroupFromEarlierVersions)
{
    constexpr const char* ab = R"({"id":3,"key":"PRICES"})";
    const KitFile file{"", "zandorra/config-v2-test.data"},
        older{"", "zandorra/config-test.data", &KitPasswords::Configs};
    auto& files = Get<KitFiles>();

    // The current file has to go first, or the group would be taken from there and the older
    // places would not be put to the test.
    files.Delete(file);
    Preferences::Set("remote_configs_ab", ab);
    EXPECT_EQ(Restart().GetAbConfig()->id, 3);
    // By now the group comes from the new file: the first start has moved it and removed the
    // preference.
    EXPECT_EQ(Restart().GetAbConfig()->id, 3);
    EXPECT_FALSE(Preferences::Has("remote_configs_ab"));

    files.Delete(file);
    files.Write(older, Map<String, Json>{{"ab", Json::Parse(ab)}, {"configs", Json::Parse(R"({"a":1})")}});
    EXPECT_EQ(Restart().GetAbConfig()->key, "PRICES");
    EXPECT_FALSE(files.Read<Json>(older));
}

TEST_F(RemoteConfigsServiceTest, DoesNothingBeforeItsStart)
{
    // Installed without Init, so a reset must do no harm and a fetch must fail without sending a
    // request.
    auto& sleeping = Install<RemoteConfigsService>();
    sleeping.ResetAll();
    EXPECT_FALSE(Finish(sleeping.FetchConfigs({})).success);
    EXPECT_TRUE(service.Server.Requests().empty());
    EXPECT_THAT(Logged(), HasSubstr("Remote Configs init required"));
}
