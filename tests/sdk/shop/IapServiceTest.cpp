/*
 * Plays whole sessions of IapService against a sample shop behind a local server and a store whose
 * answers are set through Recorder. Start brings the service up, LosePower followed by Start
 * stands for a game that was cut off and run again, and WriteOut decides what is on disk by then.
 * Much of it turns on order: replies are held back with ComesLate and released after a purchase, a
 * change of player or further news. The checks look at the catalogue, the purchase history, open
 * orders and the questions the server received.
 */
#include "engine/platform/App.h"
#include "engine/services/Recorder.h"
#include "sdk/shop/IapLocalStorage.h"
#include "sdk/shop/ShopTest.h"
#include "sdk/shop/history/IapHistory.h"
#include "sdk/udp/UdpService.h"

using namespace ZandorraSDK;
using testing::HasSubstr;

namespace {

struct IapServiceTest : ShopTest {
    using Reply = LocalServer::Reply;

    // What the server was asked last on this path.
    Json LastQuestion(const char* path)
    {
        auto requests = service.Server.Requests();
        auto request =
            std::ranges::find(requests.rbegin(), requests.rend(), path, &LocalServer::Request::path);
        return Json::Parse(request->body);
    }
    int64_t CountQuestions(const char* path)
    {
        return std::ranges::count(service.Server.Requests(), path, &LocalServer::Request::path);
    }

    // The nonce is static, so it goes on growing from test to test and no two stocks share a
    // number.
    void Sell(const char* offers)
    {
        static int64_t nonce = 1;
        service.Restock({.nonce = ++nonce, .offers = FromJson<List<Json>>(offers)});
    }
    int32_t Count() { return Get<OfferService>().GetCatalogue().Count(); }
};

}

TEST_F(IapServiceTest, AsksOnlyForWhatHasChanged)
{
    EXPECT_TRUE(Start().IsSucceed());
    auto request = service.Server.Requests()[0];
    EXPECT_EQ(request.headers["authorization"], "Token 5");
    EXPECT_TRUE(request.headers["user-agent"].ends_with(" Iap/5.4.0"));
    Finish(Buy("gift"));
    LosePower();

    Start();
    // The question carries n 1, the state already known, so the three offers come from storage and
    // not from a full answer.
    EXPECT_EQ(Count(), 3);
    EXPECT_EQ(LastQuestion("/v1/offers").Text(), R"({"n":1,"v":"1.0.0","p":1,"f":0})");
    EXPECT_EQ(*Get<IapHistory>().GetBoughtOffers(), Ids{"gift"});
    LosePower();

    App::Build().version = "1.0.1";
    Start();
    App::Build().version = "1.0.0";
    // Under a new version n is 0 again, and the whole catalogue is asked for.
    EXPECT_EQ(LastQuestion("/v1/offers")["n"].Text(), "0");
    EXPECT_EQ(Count(), 3);
}

// Earlier versions kept the history and all else in one file. The server has no news.
TEST_F(IapServiceTest, KeepsWhatEarlierVersionsHaveStored)
{
    // The shop's number equals the n in the file below. The server therefore has nothing to tell,
    // and the old purchase can come only from the file.
    service.Change([](SampleShop& shop) { shop.Data.Changes = 7; });
    Restart();
    Get<KitFiles>().WriteText(IapLocalStorage::file, [] {
        return R"({"uid":5,"n":7,"hord":[{"id":"a","off":"old","st":2}],"pord":[],"bord":[],"cave":4})";
    });
    Open();
    // The first round reads the old layout and writes the new one, and the second has to find the
    // same history in what was written.
    for (int32_t start = 0; start < 2; ++start) {
        EXPECT_EQ(*Get<IapHistory>().GetBoughtOffers(), Ids{"old"});
        EXPECT_EQ(LastQuestion("/v1/sync")["n"].Text(), "7");
        Finish(Get<KitFiles>().WriteOut());
        LosePower();
        Start();
    }

    // Everything is stored in the new way, but then the file with the history gets lost.
    Finish(Get<KitFiles>().WriteOut());
    Files::Delete(Files::PersistentPath() + "/zandorra/iap-history-test.data");
    LosePower();
    Start();
    EXPECT_EQ(LastQuestion("/v1/sync")["n"].Text(), "0"); // so the server tells all
}

TEST_F(IapServiceTest, HearsWhenTheServerHasNews)
{
    Start();
    auto& told = Get<UdpService>().EVENT_RECEIVED;
    Sell(R"([{"key":"new","pk":{"key":"new","id":"new","flg":1}}])");
    told.Invoke({UdpEventId::OffersReload});
    // The new offer is usable only when the store knows its product too, so waiting for the
    // catalogue alone would be too early.
    StepUntil([&] { return Get<StoreService>().CheckProduct("new") == PurchaseStatus::Success; });
    EXPECT_EQ(Count(), 1);
    told.Invoke({UdpEventId::OffersSync});
    // Start accounts for one of the three. The reload of offers asks for the history as well, and
    // OffersSync adds the last.
    StepUntil([&] { return CountQuestions("/v1/sync") == 3; });
}

TEST_F(IapServiceTest, MissesNoNewsThatComeWhileItAsks)
{
    Start();
    auto& told = Get<UdpService>().EVENT_RECEIVED;
    service.NextFault = Reply::ComesLate;
    told.Invoke({UdpEventId::OffersSync});
    // The fault is cleared once a request has met it. From here on the first answer is settled and
    // can't contain the gift, so the second event must lead to another question even though one is
    // still open.
    StepUntil([&] { return service.NextFault == Reply::None; });
    service.Change([](SampleShop& shop) { shop.Answer(5, OrderRequestData{.offerKey = "gift"}); });
    told.Invoke({UdpEventId::OffersSync});
    service.Server.Release();
    StepUntil([&] { return Get<IapHistory>().GetBoughtOffers()->contains("gift"); });
}

TEST_F(IapServiceTest, ALateAnswerTakesNoPurchaseBack)
{
    Start();
    Recorder::Next("store.buy", {});
    auto purchase = Buy("dice");
    StepUntil([&] { return !Orders().empty(); });
    // The reply held back must be the one to Sync, which is sent while the order is still open and
    // so doesn't know it as finished. Waiting for the fault to be used makes sure of that: if the
    // purchase's own request were held, Finish(purchase) would wait for a reply that is released
    // only later.
    service.NextFault = Reply::ComesLate;
    auto sync = Get<IapService>().Sync();
    StepUntil([&] { return service.NextFault == Reply::None; });
    EXPECT_EQ(Finish(purchase).status, PurchaseStatus::Success);
    EXPECT_TRUE(Get<IapHistory>().GetBoughtOffers()->contains("dice"));
    service.Server.Release();
    Finish(sync);
    EXPECT_TRUE(Get<IapHistory>().GetBoughtOffers()->contains("dice"));
}

TEST_F(IapServiceTest, MayStartWithoutOffers)
{
    Restart();
    // Set after Restart and before Open, as it changes what the opening fetches.
    Get<IapService>().IsFetchWithoutOffers = true;
    std::vector<bool> loaded;
    Get<IapService>().OFFERS_LOADED.Add(
        &Get<IapService>(), [&](bool isLoaded) { loaded.push_back(isLoaded); });
    EXPECT_TRUE(Open().IsSucceed());
    EXPECT_FALSE(Get<IapService>().IsOffersInitialized());
    EXPECT_TRUE(Finish(Get<IapService>().ReloadOffers()).IsSucceed());
    service.Server.Answer({400});
    Finish(Get<IapService>().ReloadOffers());
    // Opening without offers raises no event. The two entries come from the two reloads, and the
    // 400 isn't tried again.
    EXPECT_THAT(loaded, testing::ElementsAre(true, false));
}

TEST_F(IapServiceTest, ManyWhoAskForTheHistoryGetOneAnswer)
{
    Start();
    auto first = Get<IapService>().Sync(), second = Get<IapService>().Sync();
    EXPECT_TRUE(Finish(first).IsSucceed() && Finish(second).IsSucceed());
    // Start makes one request and the two calls of Sync share the other.
    EXPECT_EQ(CountQuestions("/v1/sync"), 2);
}

TEST_F(IapServiceTest, StaysOpenWhenTheServerFails)
{
    // Replies bound to a path are used up only by requests to it, so the other requests of the
    // same fetch go through.
    auto fail = [this](std::string path, int32_t times) {
        for (int32_t i = 0; i < times; ++i)
            service.Server.Answer({.status = 500, .path = path});
    };
    // Three failures use up the attempts of one request. With two, as below, the third attempt
    // succeeds.
    fail("/v1/sync", 3);
    EXPECT_EQ(Start().errorCode, ErrorCode::NetworkError);
    EXPECT_FALSE(Get<IapService>().IsOffersInitialized());
    for (const char* path : {"/v1/sync", "/v1/offers"}) {
        fail(path, 2); // the third attempt helps
        EXPECT_TRUE(Finish(Get<IapService>().Fetch()).IsSucceed()) << path;
    }
    for (const Reply& reply : {Reply{500}, {200, "<html>"}, {200, ""}}) {
        // A fetch makes two requests, for the history and for the offers. A 500 is tried three
        // times, which takes 2 * 3 = 6 replies, while an unreadable body fails at once and takes
        // 2. Too many replies here would spill over into the purchase that follows.
        for (int32_t i = 0; i < (reply.status == 500 ? 6 : 2); ++i)
            service.Server.Answer(reply);
        EXPECT_FALSE(Finish(Get<IapService>().Fetch()).IsSucceed());
        // The gift can be had once per player. The first round, the one with 500, shows that
        // buying works after a failed fetch, and the later rounds are refused because the player
        // has it.
        EXPECT_EQ(Finish(Buy("gift")).status == PurchaseStatus::Success, reply.status == 500);
    }
    EXPECT_THAT(analytics->Events, testing::Contains(HasSubstr(R"("TriggerId":"Sync")")));
}

TEST_F(IapServiceTest, SaysWhyTheStoreIsClosed)
{
    // An empty string in offers leaves the stock alone, while "[]" empties it.
    const struct {
        ServiceAnswer answer;
        const char* offers;
        ErrorCode code;
        const char* trigger;
    } cases[] = {
        {{ServiceAnswer::Failure, 100, "nobody is signed in"}, "", ErrorCode::StoreAccountDisconnected,
            "AccountDisconnected"},
        {{ServiceAnswer::Failure, 1, "none"}, "", ErrorCode::StoreInternalError, "NoProductsAvailable"},
        {{}, R"([{"key":"a"},{"key":"b","pk":{"key":"b","id":"b","flg":16}}])", ErrorCode::StoreInternalError,
            "NoProducts"},
        {{}, "[]", ErrorCode::StoreInternalError, "NoOffers"},
    };
    for (const auto& [answer, offers, code, trigger] : cases) {
        Restart();
        Recorder::Next("store.initialize", answer);
        if (*offers)
            Sell(offers);
        EXPECT_EQ(Open().errorCode, code) << trigger;
        EXPECT_THAT(analytics->Events.back(), HasSubstr(trigger));
        // The offers count as initialised even with the store closed.
        EXPECT_TRUE(Get<IapService>().IsOffersInitialized());
    }
}

TEST_F(IapServiceTest, DoesNotWaitForAStoreThatKeepsSilent)
{
    Restart();
    Recorder::Next("store.initialize", {ServiceAnswer::Silence});
    Finish(Get<IapService>().Init());
    auto start = Get<IapService>().Fetch();
    // Waits until the store has really been called, so that the time stepped next counts against
    // its limit: 9 isn't enough, 9 + 1 = 10 is.
    StepUntil([&] { return Recorder::Calls().size() == 1; });
    game->runtime.Step(9);
    EXPECT_FALSE(start.IsDone());
    game->runtime.Step(1);
    EXPECT_EQ(Finish(start).errorCode, ErrorCode::StoreInternalError);
    // Dice are paid for through the store and have to be refused, but the gift doesn't need it.
    EXPECT_EQ(Finish(Buy("dice")).status, PurchaseStatus::NotInitializedError);
    EXPECT_EQ(Finish(Buy("gift")).status, PurchaseStatus::Success);

    // The silence was set for one call, so a further fetch opens the store.
    EXPECT_TRUE(Finish(Get<IapService>().Fetch()).IsSucceed());
    EXPECT_EQ(Get<StoreService>().CheckProduct("dice"), PurchaseStatus::Success);
}

TEST_F(IapServiceTest, LeavesNothingToTheNextPlayerButOpenPayments)
{
    Start();
    Finish(Buy("gift"));
    // This reply belongs to player 5. If it were taken after the change, player 6 would own the
    // offer "late" and the next question would start from 99.
    service.Server.Answer({200, R"({"n":99,"ord":[{"id":"a","off":"late","st":2}]})", {}, Reply::ComesLate});
    auto late = Get<IapService>().Sync();
    SignIn(6);
    service.Server.Release();
    EXPECT_FALSE(Finish(late).IsSucceed());
    StepUntil([&] { return CountQuestions("/v1/offers") == 2; });
    EXPECT_EQ(*Get<IapHistory>().GetBoughtOffers(), Ids());
    EXPECT_EQ(Finish(Buy("gift")).status, PurchaseStatus::Success); // he may have one too

    // Player 6 pays, but before the server hears of it, player 5 is back. The next start, too, is his.
    size_t orders = Orders().size();
    // The store takes the payment, but the server fails to confirm it, so the purchase ends as
    // Pending with its order still open.
    Recorder::Next("store.buy", {});
    auto purchase = Buy("dice");
    StepUntil([&] { return Orders().size() > orders; });
    service.Server.Answer({500});
    EXPECT_EQ(Finish(purchase).status, PurchaseStatus::Pending);
    // Without this the open order might not be on disk when the power goes.
    Finish(Get<KitFiles>().WriteOut());
    LosePower();
    account->UserId = 5;
    Start();
    // The order is completed for player 6, who paid, although player 5 is signed in. The history
    // of player 5 keeps only his gift.
    StepUntil([&] { return !restored.empty(); });
    EXPECT_EQ(restored[0], "UserChanged");
    EXPECT_EQ(Orders().back().userId, 6);
    EXPECT_TRUE(Orders().back().IsCompletedOrApproved());
    EXPECT_EQ(*Get<IapHistory>().GetBoughtOffers(), Ids{"gift"});
}

TEST_F(IapServiceTest, OpensTheStoreAgainWhenThatHasComeBack)
{
    Restart();
    Recorder::Next("store.initialize", {ServiceAnswer::Failure, 0, "it is being updated"});
    EXPECT_FALSE(Open().IsSucceed());
    EXPECT_EQ(Get<StoreService>().CheckProduct("dice"), PurchaseStatus::NotInitializedError);
    // Nobody asks for the store again: the service retries by itself after a while, and the
    // failure was set for one call only.
    game->runtime.Step(30);
    StepUntil([&] { return Get<StoreService>().CheckProduct("dice") == PurchaseStatus::Success; });
}

TEST_F(IapServiceTest, RefusesACatalogueThatWouldFillTheMemory)
{
    Start();
    // The text is small, about 300 KB for 100,001 empty offers. What is limited is the memory they
    // would take once read, so the length of the answer alone doesn't reveal the problem.
    std::string answer = R"({"n":9,"off":[{})";
    for (int32_t i = 0; i < 100'000; ++i)
        answer += ",{}";
    // The first answer goes to the request for the history, which ignores the offers in it.
    for (int32_t request = 0; request < 2; ++request)
        service.Server.Answer({200, answer + "]}"});
    EXPECT_FALSE(Finish(Get<IapService>().Fetch()).IsSucceed());
    EXPECT_THAT(Logged(), HasSubstr("isn't taken: it would take more than 128 MB"));
    EXPECT_EQ(Count(), 3); // the old one stays
}

// Earlier versions kept all that the sample shop knows in one file.
TEST_F(IapServiceTest, MovesTheSampleShopsOrdersOnce)
{
    // Without a server the sample shop runs in the game itself and keeps its own files.
    hasServer = false;
    Restart();
    const KitFile old{.name = "zandorra/sample-shop.data", .password = &KitPasswords::Shop};
    Get<KitFiles>().WriteText(old, [] {
        return R"({"Orders":[{"id":"a","off":"dice","st":2,"userId":5}],"Changes":3,"Logics":[],"LogicChanges":4})";
    });
    // The second round starts without the old file, so the order must come from where the first
    // has moved it, and the dice must not be granted twice. The old file is looked for only after
    // WriteOut has finished.
    for (int32_t start = 0; start < 2; ++start) {
        Open();
        EXPECT_THAT(Granted(), testing::ElementsAre("dice"));
        EXPECT_EQ(*Get<IapHistory>().GetBoughtOffers(), Ids{"dice"});
        Finish(Get<KitFiles>().WriteOut());
        EXPECT_FALSE(Files::Exists(Files::PersistentPath() + "/" + old.name));
        LosePower();
        Restart();
    }
}

// The game begins anew in the same program.
TEST_F(IapServiceTest, TheSampleShopTakesAClockThatWasSetRight)
{
    hasServer = false;
    catalogue.offers = FromJson<List<Json>>(R"([{"key":"gift","thr":3600}])");
    Start();
    timer->Now += TimeSpan::FromDays(20);
    EXPECT_EQ(Finish(Buy("gift")).status, PurchaseStatus::Success);
    timer->Now -= TimeSpan::FromDays(20);
    Finish(Get<IapService>().StartSampleShop());
    // The purchase was made 20 days ahead of the clock that now counts. The next start is expected
    // 3600 seconds from the present and not from that purchase, which would lock the gift for 20
    // days more.
    EXPECT_EQ(
        Get<OfferService>().GetOfferState(Find("gift")).startTime, timer->GetCurrentUnixTimeInt() + 3600);
}

TEST_F(IapServiceTest, KnowsTheOfferTask)
{
    // Gives -1 where there is no state, so that it can't be confused with a step.
    auto step = [&] {
        auto state = Finish(Get<IapService>().GetOfferTaskState());
        return state ? state->step : -1;
    };
    auto answer = [&](const char* body) { service.Server.Answer({.body = body, .path = "/v1/state"}); };
    Start();
    EXPECT_EQ(step(), -1);
    answer(R"({"logic8":{"offer":"gift","key":"task","step":2,"v":7}})");
    EXPECT_EQ(step(), 2);
    answer("{}");
    // An empty answer means no change. The question told the server the v of the known state, 7,
    // so the step stays 2.
    EXPECT_EQ(step(), 2);
    EXPECT_EQ(LastQuestion("/v1/state").Text(), R"({"logic8":7})");
    // A single call of step takes both answers: the first deletes the state, and the service then
    // asks again and gets step 1.
    answer(R"({"$del":["logic8"]})");
    answer(R"({"logic8":{"step":1}})");
    EXPECT_EQ(step(), 1);
}

TEST_F(IapServiceTest, OpensTheStoreAnewOnlySoOften)
{
    // The comma makes Restart run first, so the store is to be reopened before it was ever opened,
    // and that fails.
    EXPECT_FALSE(Finish((Restart(), Get<IapService>().ReInitStore())).IsSucceed());
    Open();
    Get<ZandorraSettings>().MaxReInitCount = 2;
    // The limit of 2 allows two further openings and refuses the third. The failed try before Open
    // hasn't used one up.
    for (bool isOpened : {true, true, false})
        EXPECT_EQ(Finish(Get<IapService>().ReInitStore()).IsSucceed(), isOpened);
}

TEST_F(IapServiceTest, LogicsAskForThePresentPlayer)
{
    Start();
    auto logic = FromJson<CouponLogic>(R"({"con":[{"key":"high","fil":{"level":5}}]})");
    CustomFields fields;
    fields.Put("level", 5);
    const CheckContext& described = Get<RemoteConfigsService>().DescribePlayer(fields);
    EXPECT_EQ(logic.GetFirstConditional(described)->conditional.key, "high");
    // Describing the player with these fields also puts them into the shared context, so later
    // checks see level 5 as well.
    EXPECT_EQ(*player().customFields.Find("level"), FieldValue(5));
}
