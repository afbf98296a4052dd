/*
 * Runs two endless chains through restarts, new catalogues, a change of player and late answers,
 * and checks which states survive. Sell puts a numbered catalogue on the server, and Present turns
 * the chains into a short text such as "a1:0 b1:0 ", which the tests compare. A running chain
 * keeps the config it began with, and a new catalogue counts only for chains that begin later. The
 * last test needs no game: it asks a config how long a logic would last from a fixed moment.
 */
#include "sdk/shop/logics/OfferLogicService.h"

#include "base/Text.h"
#include "sdk/shop/logics/ChainOfferService.h"
#include "sdk/shop/logics/OfferLogicsTest.h"

using namespace ZandorraSDK;

namespace {

// Two chains at once, as an example for all kinds.
struct OfferLogicServiceTest : OfferLogicsTest {
    OfferLogicServiceTest() { Sell(1); }

    // The version goes into the hash, the priority and, with 100 added, the number of the
    // catalogue. Present reads it back from the priority, so "a2:0" is a chain of the second
    // catalogue at its beginning.
    void Sell(int32_t version)
    {
        std::string logics;
        for (const char* key : {"a", "b"})
            logics += fmt::format(R"({}{{"typ":9,"key":"{}","dat":{{"hash":"v{}","con":[{{"key":"all","cfg":{{
                "placements":["MainScreenTrigger"],"placement":"gifts","priority":{},"duration":3600}}}}]}}}})",
                logics.empty() ? "" : ",", key, version, version);
        catalogue = FromJson<OfferResponseData>(fmt::format(
            R"({{"n":{},"off":[{{"key":"gift","pla":["gifts"]}},{{"key":"dice","pk":{{"key":"d","id":"d","flg":1}}}}],"log":[{}]}})",
            version + 100, logics));
        service.Restock(catalogue);
    }

    ChainOfferService& Chains() { return Get<ChainOfferService>(); }

    // The player's chains, with the versions and positions of their states.
    std::string Present()
    {
        std::string text;
        for (const EndlessChainInfo& info : Chains().GetInfos("MainScreenTrigger"))
            text += fmt::format("{}{}:{} ", info.Key, info.Config->priority, info.State->position);
        return text;
    }
};

}

TEST_F(OfferLogicServiceTest, StatesOutliveARestartAndANewCatalogue)
{
    Play<ChainOfferService>();
    EXPECT_EQ(Present(), "a1:0 b1:0 ");
    Finish(Chains().Buy("a")); // only this chain is in the answer
    EXPECT_EQ(Present(), "a1:1 b1:0 ");
    Finish(Get<KitFiles>().WriteOut());
    LosePower();

    Sell(2);
    Play<ChainOfferService>();
    EXPECT_EQ(Present(), "a1:1 b1:0 ");
    LosePower();

    // One snapshot can't be had.
    Start();
    // The prepared answers are used up in order: the first goes to the question for states, the
    // second to the snapshot of "a". A chain without its snapshot is left out, and "b" must not
    // suffer from that.
    service.Server.Answer({200, "{}"}); // nothing has changed
    service.Server.Answer({500});
    Begin<ChainOfferService>();
    EXPECT_EQ(Present(), "b1:0 ");

    // The server begins anew.
    service.Change([](SampleShop& shop) { shop.Data.Logics = {}; });
    LosePower();
    Play<ChainOfferService>();
    EXPECT_EQ(Present(), "a2:0 b2:0 ");
}

TEST_F(OfferLogicServiceTest, ANewCatalogueCountsInTheRunningGame)
{
    Play<ChainOfferService>();
    Sell(2);
    Finish(Get<IapService>().Fetch());
    EXPECT_EQ(Present(), "a1:0 b1:0 ");
    // The chains last 3600 seconds, so both are over by now and Generate makes new ones from the
    // catalogue that was fetched before.
    Wait(TimeSpan::FromSeconds(3602));
    Finish(Chains().Generate("MainScreenTrigger", player()));
    EXPECT_EQ(Present(), "a2:0 b2:0 ");
}

TEST_F(OfferLogicServiceTest, AStateMayGoWhileTheServiceStarts)
{
    Play<ChainOfferService>();
    Finish(Get<KitFiles>().WriteOut());
    LosePower();

    Sell(2);
    Start();
    service.Server.Answer({200, "{}"});                                             // nothing has changed
    service.Server.Answer({.status = 500, .fault = LocalServer::Reply::ComesLate}); // the snapshot of "a"
    auto start = Chains().Init();
    size_t asked = service.Server.Requests().size();
    // At least two more requests must have come in, so that the states are cleared while Init
    // still waits for the held snapshot.
    StepUntil([&] { return service.Server.Requests().size() > asked + 1; });
    // ClearCheat asks the server for nothing in a production build.
    App::Build().stage = ReleaseStage::Develop;
    EXPECT_TRUE(Finish(Chains().ClearCheat()));
    service.Server.Release();
    EXPECT_TRUE(Finish(start));
    EXPECT_EQ(Present(), "");
}

TEST_F(OfferLogicServiceTest, NothingIsLeftToTheNextPlayer)
{
    Play<ChainOfferService>();
    Finish(Chains().Buy("a"));
    SignIn(6);
    EXPECT_FALSE(Chains().IsInitialized());
    EXPECT_EQ(Present(), "");

    // He goes while the server is being asked.
    Finish(Get<IapService>().Fetch());
    // The answer is held back until the players have changed. It belongs to player 6 and must not
    // initialize the service for player 5.
    service.Server.Answer(
        {.body = R"({"logic9":{"states":{"late":{}}}})", .fault = LocalServer::Reply::ComesLate});
    auto start = Chains().Init();
    SignIn(5);
    service.Server.Release();
    // Only the end of the task matters here, not its result.
    StepUntil([&] { return start.IsDone(); });
    EXPECT_FALSE(Chains().IsInitialized());
    Begin<ChainOfferService>();
    EXPECT_EQ(Present(), "a1:1 b1:0 ");
}

TEST_F(OfferLogicServiceTest, TellsWhatHasChanged)
{
    Play<ChainOfferService>();
    // This is a copy of the info, but it shares the state by pointer. It still shows position 0
    // after the purchase, so a service has to put a new state in place of the old one rather than
    // change it.
    auto before = *Chains().GetInfo("a");
    std::string told;
    // An empty info means that the chain has gone, written as -1.
    Chains().UPDATED.Add(&Chains(), [&](const String& key, const std::optional<EndlessChainInfo>& info) {
        told += fmt::format("{}:{} ", key, info ? info->State->position : -1);
    });
    // The second call comes while the first is still under way. It is turned down as a duplicate,
    // and the chain moves by one step only.
    auto first = Chains().Buy("a"), second = Chains().Buy("a");
    EXPECT_EQ(Finish(second).status, PurchaseStatus::DuplicateProductError);
    EXPECT_EQ(Finish(first).status, PurchaseStatus::Success);
    EXPECT_EQ(Finish(Chains().Buy("a")).status, PurchaseStatus::OfferIsNull); // it has ended
    EXPECT_EQ(before.State->position, 0);

    // After exactly 3600 seconds nothing ends yet. One second more ends both chains, even "a",
    // which had nothing left to sell.
    Wait(TimeSpan::FromSeconds(3600));
    Finish(Chains().Generate("MainScreenTrigger", player()));
    EXPECT_EQ(std::exchange(told, {}), "a:1 ");
    Wait(TimeSpan::FromSeconds(1));
    Finish(Chains().Generate("MainScreenTrigger", player()));
    EXPECT_EQ(told, "b:-1 a:-1 a:0 b:0 "); // first goes all that is over
}

TEST(LogicConfigTest, SaysWhenALogicMayBegin)
{
    // In UTC, on 6 May 2024. The schedules below are measured against this moment.
    constexpr int64_t noon = 1'714'996'800; // a Monday
    const struct {
        const char* config;
        const char* expected; // how long it lasts, in minutes
    } cases[] = {
        {"{}", "for ever"},
        {R"({"duration":3600})", "60"},
        {R"({"duration":3600,"schedule":"30 11 * * *"})", "30"},
        {R"({"duration":3600,"schedule":"30 11 * * *","minAvailable":1800})", "30"},
        {R"({"duration":3600,"schedule":"30 11 * * *","minAvailable":1801})", "never"},
        {R"({"duration":3600,"schedule":"0 11 * * *"})", "never"}, // it ends this second
        {R"({"duration":3600,"schedule":"0 13 * * *"})", "never"},
        {R"({"duration":3600,"schedule":"0 13 * * *","trigger":4})", "60"},
        {R"({"schedule":"6.5.2024"})", "for ever"},
        {R"({"schedule":"7.5.2024"})", "never"},
        {R"({"schedule":"6.5."})", "never"},
        {R"({"schedule":"at noon"})", "never"},
        {R"({"schedule":"0 0 31 2 *"})", "never"},
    };
    // A schedule at 11:30 with a duration of an hour ends at 12:30, which leaves 30 minutes at
    // noon. A minimum of 1800 seconds is just met, one of 1801 is not.
    for (const auto& [config, expected] : cases) {
        auto lifetime = FromJson<LogicConfig>(config).GetLifetime(noon);
        // No lifetime at all means that the logic may not begin, while a lifetime without an end
        // means that it stays.
        std::string text = !lifetime           ? "never"
                           : !lifetime->expire ? "for ever"
                                               : fmt::to_string((*lifetime->expire - noon) / 60);
        EXPECT_EQ(text, expected) << config;
    }
}
