/*
 * Plays the five kinds of logics against a local shop server and checks that no prize or purchase
 * is lost, repeated or taken out of order. WeeksTest lets two players come by for days with random
 * mishaps, then compares what they received with the orders of the server. The shorter tests each
 * pin down one awkward moment, such as a power cut, a late answer, a refused claim or a lost
 * notice. Most follow one path: a service begins, the player acts, time passes or the game
 * restarts, and the state is read again.
 */
#include "sdk/shop/logics/OfferLogicsTest.h"

#include "engine/services/DeviceCard.h"
#include "sdk/notify/NotifyService.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/shop/logics/ChainOfferService.h"
#include "sdk/shop/logics/OfferProgressChainService.h"
#include "sdk/shop/logics/OfferTaskChainService.h"
#include "sdk/shop/logics/StampsService.h"

#include <random>

using namespace ZandorraSDK;

namespace {

using Reply = LocalServer::Reply;
using Texts = std::vector<std::string>;

// Two players who come by once a day or so, and whatever can go wrong does.
struct WeeksTest : OfferLogicsTest, testing::WithParamInterface<bool> {
    // The parameter decides whether there is a server in this run.
    WeeksTest() { hasServer = GetParam(); }

    // Gives 0 to count - 1. The generator has a fixed seed, so the draws can be repeated as long
    // as their order stays the same.
    int32_t Random(int32_t count) { return int32_t(random() % count); }

    // The kinds differ only by type, so act is a lambda with a template parameter and is called by
    // its operator, once for each service.
    void ForAllKinds(auto act)
    {
        act.template operator()<ChainOfferService>();
        act.template operator()<OfferTaskChainService>();
        act.template operator()<OfferProgressChainService>();
        act.template operator()<BattlePassService>();
        act.template operator()<StampsService>();
    }
    void BeginAll()
    {
        ForAllKinds([&]<class Service>() { Begin<Service>(); });
    }
    void ComeByAll()
    {
        ForAllKinds([&]<class Service>() { ComeBy<Service>(); });
    }

    // Something happens to one of the next requests. Then all is well again.
    template <class Function> auto Disturb(Function act)
    {
        // Of ten numbers, 0 to 3 hang up, 4 and 5 answer with an error, 6 delays the answer, 7
        // taps twice, and 8 and 9 do no harm. Without a server the number is 10, which matches
        // none of them.
        int32_t mishap = hasServer ? Random(10) : 10;
        if (mishap < 4)
            Spoil(Reply::HangsUp, mishap);
        else if (mishap < 6)
            service.Server.Answer({mishap == 4 ? 500 : 400, R"({"code":1})"});
        else if (mishap == 6)
            Spoil(Reply::ComesLate);

        std::vector tasks{act()};
        // A task that is done at once is not waiting for anybody, so a second tap would be a new
        // action and not a repeated one.
        bool isAsking = !tasks[0].IsDone();
        if (isAsking && (mishap == 6 || mishap == 7))
            tasks.push_back(act()); // he taps twice
        // The late answer is let go only after the second tap, so that both calls overlap. If
        // nothing was asked, the mishap is taken back, or it would hold up the Sync below with
        // nobody to release it.
        if (isAsking && mishap == 6)
            service.Server.Release();
        else if (mishap == 6)
            Spoil(Reply::None);
        for (const auto& task : tasks)
            Finish(task);

        Finish(Get<IapService>().Sync());
        // A mishap that no request has met ends here and can't reach the next action.
        Spoil(Reply::None);
        // A purchase may still be pending after a mishap. Time moves on and Sync is repeated until
        // none is left, so that the caller finds a settled shop.
        while (Get<StoreService>().HasPendingPurchase()) {
            game->runtime.Step(60);
            Finish(Get<IapService>().Sync());
        }
        // Both taps are handed back, since a caller has to look at what each of them brought.
        return tasks;
    }

    template <class Service> void BuySome(const char* key, int32_t times)
    {
        // The chain may end with one of the purchases, so it is looked up again before each.
        for (; times > 0 && IsThere<Service>(); --times) {
            Recorder::Next("store.buy", {});
            Disturb([&] { return Get<Service>().Buy(key); });
        }
    }

    void Claim(const std::function<Task<LogicClaimResult>()>& claim)
    {
        // After a double tap there are two results. Both are written down, so a prize given twice
        // would show up as one too many against the orders.
        for (const Task<LogicClaimResult>& task : Disturb(claim)) {
            LogicClaimResult result = task.Result();
            if (!result.Rewards.empty())
                taken[account->UserId].push_back(ToJson(result.Rewards));
        }
    }

    void Visit()
    {
        Do(DiceRoll, 150);
        Do(PassLap, Random(30));
        Do(VisitShop, Random(10));
        Do(BankHeist, Random(4));
        BuySome<ChainOfferService>("endless_chain", Random(5));
        BuySome<OfferProgressChainService>("progress_chain", Random(4));
        // A pass is bought only while it is locked, so one pass should have a single order.
        if (Info<BattlePassService>().State->chains[0].locked)
            BuySome<BattlePassService>("pass", Random(2));

        // A claim can fail by a mishap. The task can then still be claimed, and the loop tries
        // again with a new draw.
        while (Get<OfferTaskChainService>().CanClaim("task_chain"))
            Disturb([&] { return Get<OfferTaskChainService>().Claim("task_chain"); });
        ClaimCheckpoint();
        ClaimPass();
        PlaceStamps();
    }

    bool CanClaimCheckpoint()
    {
        // The chain may be absent, hence the test of the info before its state is read.
        auto chain = Get<OfferProgressChainService>().GetInfo("progress_chain");
        return chain && chain->State->CanClaim(*chain->Config);
    }
    void ClaimCheckpoint()
    {
        if (CanClaimCheckpoint())
            Claim([&] { return Get<OfferProgressChainService>().ClaimCheckpoint("progress_chain"); });
    }

    void ClaimPass()
    {
        auto pass = Info<BattlePassService>();
        const BattlePassChainState& chain = pass.State->chains[0];
        BattlePassClaimData claim{.Key = "pass"};
        // Collects the steps from 0 to 9 whose points are reached and which are not yet claimed,
        // and asks for them in one claim. With points for steps 0 to 3 and step 0 claimed, these
        // are 1, 2 and 3.
        for (int32_t i = 0; i < 10; ++i) {
            if (pass.Config->FindProgress(0, i)->points <= pass.State->points && !chain.claimed.Contains(i))
                claim.Items.push_back({.ProgressIndex = i});
        }
        // A locked chain gives nothing, so the steps wait until the pass is bought.
        if (!claim.Items.empty() && !chain.locked)
            Claim([&] { return Get<BattlePassService>().Claim(claim); });
    }

    void PlaceStamps()
    {
        auto card = Info<StampsService>();
        // After the last row the step equals the count of rows, so it is checked before it serves
        // as an index.
        bool isFull = card.State->step < card.Config->steps.Count() &&
                      card.State->stamps >= card.Config->steps[card.State->step].stamps;
        int32_t stamps = card.State->stamps - card.State->placed;
        // A full row is claimed even if no stamp is left to place. With 3 of 3 stamps and 1
        // placed, 2 are placed and the row is claimed in the same call.
        if (stamps > 0 || isFull)
            Claim([&] { return Get<StampsService>().Place("stamps", stamps, isFull); });
    }

    // All that the player sees of his logics.
    std::string Present()
    {
        using Chain = EndlessChainState;
        using Progress = OfferProgressChainState;
        // The endless chain and the progress chain may be absent at times. A default state then
        // takes their place, so that the texts before and after a restart can still be compared.
        auto chain =
            IsThere<ChainOfferService>() ? Info<ChainOfferService>().State : std::make_shared<Chain>();
        auto task = Info<OfferTaskChainService>().State;
        auto progress = IsThere<OfferProgressChainService>() ? Info<OfferProgressChainService>().State
                                                             : std::make_shared<Progress>();
        auto pass = Info<BattlePassService>().State;
        auto card = Info<StampsService>().State;
        return fmt::format("{} {}, {} {} {}, {} {} {} {}, {} {}, {} {} {}", chain->position, chain->count,
            task->position, task->claimed, ToJson(task->progress), progress->position, progress->points,
            progress->balance, progress->claimed, pass->points, ToJson(pass->chains), card->step,
            card->stamps, card->placed);
    }

    std::map<int64_t, Texts> taken; // rewards, by player
    std::minstd_rand random{1};
};

INSTANTIATE_TEST_SUITE_P(OfferLogics, WeeksTest, testing::Bool(),
    [](const auto& test) { return test.param ? "WithAServer" : "WithoutANetwork"; });

}

// Each round is a visit, then a change of player or a power cut, then a pause. What the player
// sees must be the same after the interruption as before it.
TEST_P(WeeksTest, NothingIsSkippedRepeatedOrLost)
{
    Start();
    BeginAll();
    DateTime end = timer->Now + TimeSpan::FromDays(hasServer ? 16 : 8);
    while (timer->Now < end) {
        Visit();
        ComeByAll();
        // Taken after ComeByAll, so that whatever is over has already gone and the next start
        // finds nothing more to change.
        std::string present = Present();
        // In about one round of three the other player has a visit of his own. Otherwise the files
        // are written out and the game starts again after a power cut.
        if (Random(3) == 0) {
            SignIn(6);
            Finish(Get<IapService>().Fetch());
            BeginAll();
            Visit();
            SignIn(5);
            Finish(Get<IapService>().Fetch());
        } else {
            Finish(Get<KitFiles>().WriteOut());
            LosePower();
            Start();
        }
        BeginAll();
        EXPECT_EQ(Present(), present) << timer->Now.ToString();

        // From 8 to 31 hours, so visits fall at changing times of the day.
        Wait(TimeSpan::FromHours(8 + Random(24)));
        while (CanClaimCheckpoint())
            ClaimCheckpoint(); // also of a chain that is over
        ComeByAll();
        int64_t now = timer->GetCurrentUnixTimeInt();
        // Having come by, the player must not be left with a chain whose time is up.
        EXPECT_FALSE(IsThere<ChainOfferService>() && Info<ChainOfferService>().State->IsExpired(now));
        EXPECT_FALSE(
            IsThere<OfferProgressChainService>() && Info<OfferProgressChainService>().State->IsExpired(now));
    }

    // What the server has sold and paid.
    Texts rows[] = {{"progress_income_2", "progress_income_4", "progress_dice_80", "progress_dice_200"},
        {"pass"}, {"chain_income_3", "chain_dice_60"}};
    // The last row is a beginning of two offers followed by three that repeat. Ten rounds make 32
    // offers.
    for (int32_t i = 0; i < 10; ++i)
        rows[2].insert(rows[2].end(), {"chain_income_5", "chain_dice_10", "chain_dice_150"});
    for (int64_t player : {5, 6}) {
        Texts paid;
        std::map<std::string, Texts> sold; // by the names of the logics
        for (const SampleOrder& order : Orders()) {
            if (order.userId != player || !order.IsCompletedOrApproved())
                continue;
            // An order without an offer is a prize that was paid. The others are sales, kept apart
            // by the first logic they name.
            if (order.offerKey.empty())
                paid.push_back(ToJson(order.entities));
            else if (!order.logicKeys.empty())
                sold[order.logicKeys[0]].push_back(order.offerKey);
        }
        // The order counts too: prizes must have reached the player in the order in which the
        // server paid them.
        EXPECT_EQ(taken[player], paid);
        // Two empty lists would be equal as well, so something must have been paid.
        EXPECT_FALSE(paid.empty());
        for (const auto& [name, offers] : sold) {
            // The sales of a logic must be the beginning of one of the rows. A first offer alone
            // fits, a skipped one does not, and neither does a pass sold twice, as its row has
            // only one entry.
            bool isInOrder = std::ranges::any_of(rows, [&, &offers = offers](const Texts& row) {
                return std::ranges::mismatch(offers, row).in1 == offers.end();
            });
            EXPECT_TRUE(isInOrder) << testing::PrintToString(offers);
        }
    }
}

// After eight days the logics with nothing to claim begin anew at once. The pass and the task
// wait, since each still owes a prize, and move on only after the claim and another visit.
TEST_F(OfferLogicsTest, NothingEndsBeforeItIsClaimed)
{
    Play<OfferTaskChainService, OfferProgressChainService, BattlePassService, StampsService>();
    int64_t start = timer->GetCurrentUnixTimeInt();
    Recorder::Next("store.buy", {});
    EXPECT_EQ(Finish(Get<BattlePassService>().Buy("pass")).status, PurchaseStatus::Success);
    Do(PassLap, 5);
    Do(VisitShop, 5);

    constexpr int64_t later = 8 * 86400;
    Wait(TimeSpan::FromSeconds(later));
    auto comeBy = [&] {
        ComeBy<OfferTaskChainService>();
        ComeBy<OfferProgressChainService>();
        ComeBy<BattlePassService>();
        ComeBy<StampsService>();
    };
    comeBy();
    EXPECT_EQ(Info<OfferProgressChainService>().State->started, start + later);
    EXPECT_EQ(Info<StampsService>().State->started, start + later);
    EXPECT_EQ(Info<BattlePassService>().State->started, start);
    EXPECT_EQ(Info<OfferTaskChainService>().State->position, 0);

    EXPECT_TRUE(Finish(Get<OfferTaskChainService>().Claim("task_chain")));
    EXPECT_TRUE(
        Finish(Get<BattlePassService>().Claim({.Key = "pass", .Items = {{.ProgressIndex = 0}}})).Success);
    comeBy();
    EXPECT_EQ(Info<BattlePassService>().State->started, start + later);
    EXPECT_EQ(Info<OfferTaskChainService>().State->position, 1);
}

TEST_F(OfferLogicsTest, APassMayEndWhileThePlayerPaysForIt)
{
    Play<BattlePassService>();
    Do(PassLap, 5);
    auto purchase = Get<BattlePassService>().Buy("pass");
    // The purchase has to be open on the device before the eight days pass. Only then does the
    // pass run out in the middle of it.
    StepUntil(IsDeviceAsking);
    Wait(TimeSpan(8 * 24, 0, 0));
    ComeBy<BattlePassService>();
    game->player.Steps(40);
    EXPECT_TRUE(game->player.Press("BUY"));
    EXPECT_EQ(Finish(purchase).status, PurchaseStatus::Success);
    // The player has paid, so the pass he sees afterwards must be unlocked.
    EXPECT_FALSE(Info<BattlePassService>().State->chains[0].locked);
}

// A refused prize must not keep the logics from beginning anew.
TEST_F(OfferLogicsTest, WhatIsOverEndsThoughTheServerRefusesItsPrize)
{
    Play<OfferTaskChainService, OfferProgressChainService, BattlePassService, StampsService>();
    int64_t start = timer->GetCurrentUnixTimeInt();
    Do(PassLap, 5);
    Do(VisitShop, 5);
    for (int32_t i = 0; i < 2; ++i)
        EXPECT_EQ(
            Finish(Get<OfferProgressChainService>().Buy("progress_chain")).status, PurchaseStatus::Success);
    Recorder::Next("store.buy", {});
    EXPECT_EQ(Finish(Get<BattlePassService>().Buy("pass")).status, PurchaseStatus::Success);
    // Buys until the card is full, so that the stamps also have a prize to refuse. Sync follows
    // each purchase, before the card is looked at again.
    while (!Info<StampsService>().State->IsFull(*Info<StampsService>().Config)) {
        Recorder::Next("store.buy", {});
        EXPECT_EQ(Finish(Buy("dice")).status, PurchaseStatus::Success);
        Finish(Get<IapService>().Sync());
    }

    constexpr int64_t later = 8 * 86400;
    Wait(TimeSpan::FromSeconds(later));
    // The two refusals differ in kind. After a 503 the prize may still come and nothing ends,
    // while a 400 is final and lets the logics begin anew without it.
    for (const LocalServer::Reply& reply : {LocalServer::Reply{503}, {400, R"({"code":1})"}}) {
        auto refuse = [&](auto claim) {
            // A 503 is prepared twice, so that a claim which asks once more is refused again. The
            // path keeps these answers away from other requests.
            for (int32_t times = reply.status == 503 ? 2 : 1; times > 0; --times)
                service.Server.Answer(
                    {.status = reply.status, .body = reply.body, .path = "/v1/logic.action"});
            return Finish(claim());
        };
        EXPECT_FALSE(refuse([&] { return Get<OfferTaskChainService>().Claim("task_chain"); }));
        EXPECT_FALSE(refuse([&] {
            return Get<OfferProgressChainService>().ClaimCheckpoint("progress_chain");
        }).Success);
        EXPECT_FALSE(refuse([&] {
            return Get<BattlePassService>().Claim({.Key = "pass", .Items = {{.ProgressIndex = 0}}});
        }).Success);
        EXPECT_FALSE(refuse([&] { return Get<StampsService>().Claim("stamps"); }).Success);
        ComeBy<OfferTaskChainService>();
        ComeBy<OfferProgressChainService>();
        ComeBy<BattlePassService>();
        ComeBy<StampsService>();
        bool isOver = reply.status == 400;
        int64_t begun = isOver ? start + later : start;
        // The flag counts as a number here: position 0 after the 503 and 1 after the 400.
        EXPECT_EQ(Info<OfferTaskChainService>().State->position, isOver);
        EXPECT_EQ(Info<OfferProgressChainService>().State->started, begun);
        EXPECT_EQ(Info<BattlePassService>().State->started, begun);
        EXPECT_EQ(Info<StampsService>().State->started, begun);
    }
}

TEST_F(OfferLogicsTest, ATaskCanBeClaimedThoughNobodyHasAnsweredAtTheStart)
{
    Play<OfferTaskChainService>();
    Do(VisitShop, 5);
    Finish(Get<KitFiles>().WriteOut());
    Start();
    service.Server.Answer({.status = 500, .path = "/v1/state"});
    // The start fails because the states can't be had, yet the claim works with what the game has
    // kept of the task.
    EXPECT_FALSE(Finish(Get<OfferTaskChainService>().Init()));
    EXPECT_TRUE(Finish(Get<OfferTaskChainService>().Claim("task_chain")));
}

// The server hears of an advertisement only from the game.
TEST_F(OfferLogicsTest, AChainMovesOnThoughThePowerGoesAfterAnAdvertisement)
{
    // Each offer gets the product of an advertisement.
    for (Json& entry : catalogue.offers) {
        auto offer = entry.As<OfferData>();
        offer.productKey = FromJson<ProductKey>(R"({"key": "ad", "id": "ad", "flg": 16})");
        entry = Json::Of(offer);
    }
    service.Restock(catalogue);
    timer->Now = DateTime(2024, 1, 7, 0, 0, 0, DateKind::Utc); // a Sunday
    Wait({});
    Play<ChainOfferService>();
    Wait(TimeSpan::FromDays(1)); // when the one chain ends and the other begins
    // The progress chain is begun only now, a day after the endless one.
    Begin<OfferProgressChainService>();
    Finish(Get<ChainOfferService>().Buy("endless_chain", {2, 3}));
    Finish(Get<OfferProgressChainService>().Buy("progress_chain", {2, 3}));
    auto isForChoice = [](const LocalServer::Request& request) {
        return request.body.find(R"("slo":[2,3])") != std::string::npos;
    };
    // The choice of slots must have reached the server once for each chain before the connection
    // goes.
    EXPECT_EQ(std::ranges::count_if(service.Server.Requests(), isForChoice), 2);

    Get<ZandorraSettings>().Test.Shop = "http://127.0.0.1:1/"; // where nobody answers
    // Both steps are made while the shop can't be reached, so only the game knows of them when the
    // files are written.
    Get<ChainOfferService>().Next("endless_chain");
    Get<OfferProgressChainService>().Next("progress_chain");
    Finish(Get<KitFiles>().WriteOut());
    LosePower();
    Do(PassLap); // the server has newer states now
    Play<ChainOfferService, OfferProgressChainService>();
    // The newer states on the server don't hold these steps. They must not push the chains back to
    // position 0.
    EXPECT_EQ(Info<ChainOfferService>().State->position, 1);
    EXPECT_EQ(Info<OfferProgressChainService>().State->position, 1);
}

TEST_F(OfferLogicsTest, WhatTheServerHasForgottenBeginsAnew)
{
    service.Restock(FromJson<OfferResponseData>(R"({"n":7,
        "off":[{"key":"gift"},{"key":"c","pk":{"key":"c","id":"c","flg":1}}],"log":[
        {"typ":11,"key":"a","dat":{"hash":"x","con":[{"key":"all","cfg":{
            "placements":["MainScreenTrigger"],"chain":[{"offer":"gift"},{"offer":"gift"}]}}]}},
        {"typ":11,"key":"b","dat":{"hash":"x","con":[{"key":"all","cfg":{
            "placements":["MainScreenTrigger"],"chain":[{"offer":"gift"},{"offer":"gift"}]}}]}}]})"));
    Play<OfferProgressChainService>();
    auto& chains = Get<OfferProgressChainService>();
    Get<ZandorraSettings>().Test.Shop = "http://127.0.0.1:1/"; // where nobody answers
    // Both chains move to their second gift without the server. Two are used, so that one which
    // has lost its state can't spoil the other.
    for (const char* key : {"a", "b"})
        chains.Next(key);
    EXPECT_EQ(chains.GetInfo("b")->State->position, 1);
    Finish(Get<KitFiles>().WriteOut());
    LosePower();

    service.Change([](SampleShop& shop) { shop.Data.Logics = {}; });
    Play<OfferProgressChainService>();
    // The server no longer knows the logic, so the step that was kept in the game doesn't count
    // and "b" is back at its first gift.
    EXPECT_EQ(Get<OfferProgressChainService>().GetInfo("b")->State->position, 0);
}

TEST_F(OfferLogicsTest, ADeveloperNeverResetsWhatPlayersHaveInTheRealShop)
{
    Play<ChainOfferService>();
    auto& settings = Get<ZandorraSettings>();
    settings.IsProduction = true;
    settings.Prod.Shop = "http://127.0.0.1:1/"; // where nobody answers
    App::Build().stage = ReleaseStage::Production;
    // Counted before the call, to prove that a production build sends no request at all.
    size_t asked = service.Server.Requests().size();
    Finish(Get<ChainOfferService>().ClearCheat());
    EXPECT_EQ(service.Server.Requests().size(), asked);

    App::Build().stage = ReleaseStage::Develop;
    Finish(Get<ChainOfferService>().ClearCheat());
    // The local server receives the reset although production is switched on and the production
    // shop leads nowhere. So the request didn't go to the real shop.
    EXPECT_EQ(service.Server.Requests().back().path, "/cheats/logic.reset");
}

TEST_F(OfferLogicsTest, ADeveloperFinishesATaskStepByStep)
{
    Play<OfferTaskChainService>();
    auto& tasks = Get<OfferTaskChainService>();
    // The task needs five steps. Before each of them it can't be claimed yet, which also shows
    // that one cheat doesn't finish it at once.
    for (int32_t step = 0; step < 5; ++step) {
        EXPECT_FALSE(tasks.CanClaim("task_chain")) << step;
        Finish(tasks.AddTaskProgressCheat());
    }
    EXPECT_TRUE(Finish(tasks.Claim("task_chain")));
}

TEST_F(OfferLogicsTest, APurchaseIsWorthOneStampHoweverLateItIsConfirmed)
{
    Play<StampsService>();
    auto buy = [&](const char* key) {
        Recorder::Next("store.buy", {});
        return Finish(Buy(key)).status;
    };
    // The first purchase loses its connection and stays pending, while the second goes through.
    Spoil(Reply::HangsUp, 1);
    EXPECT_EQ(buy("dice"), PurchaseStatus::Pending);
    EXPECT_EQ(buy("bundle"), PurchaseStatus::Success);
    // Exactly two, not at least two: a third stamp for the purchase that is confirmed late would
    // never fulfil this.
    auto hasTwo = [&] { return Info<StampsService>().State->stamps == 2; };
    StepUntil(hasTwo); // the server knows of both
    game->runtime.Step(60);
    // The pending purchase is restored in the game. The card must still show two stamps after
    // that.
    StepUntil([&] { return !restored.empty(); });
    StepUntil(hasTwo);
}

TEST_F(OfferLogicsTest, AStampOutlivesTheLateAnswerToAnEarlierClaim)
{
    Play<StampsService>();
    auto buy = [&](const char* key) {
        Recorder::Next("store.buy", {});
        return Finish(Buy(key)).status;
    };
    EXPECT_EQ(buy("dice"), PurchaseStatus::Success);
    Finish(Get<IapService>().Sync());
    Spoil(Reply::ComesLate);
    auto placing = Get<StampsService>().Place("stamps", 1, false);
    // The fault is used up once the request for placing has met it. Without this wait the purchase
    // below might be the one that is held up.
    StepUntil([&] { return service.NextFault == Reply::None; });
    EXPECT_EQ(buy("bundle"), PurchaseStatus::Success);
    service.Server.Release();
    EXPECT_TRUE(Finish(placing).Success);
    // The late answer was made when there was one stamp. It may bring the placed one, but must not
    // take away the stamp earned since.
    EXPECT_EQ(Info<StampsService>().State->stamps, 2);
    EXPECT_EQ(Info<StampsService>().State->placed, 1);
}

TEST_F(OfferLogicsTest, PointsOutliveTheLateAnswerToAnEarlierClaim)
{
    Play<BattlePassService>();
    Recorder::Next("store.buy", {});
    EXPECT_EQ(Finish(Get<BattlePassService>().Buy("pass")).status, PurchaseStatus::Success);
    Do(PassLap, 20);
    auto points = [&] { return Info<BattlePassService>().State->points; };
    // The points arrive some time after the laps, so the game runs until they are there.
    StepUntil([&] { return points() > 0; });
    int32_t before = points();
    Spoil(Reply::ComesLate);
    auto claiming = Get<BattlePassService>().Claim({.Key = "pass", .Items = {BattlePassClaimDataItem{}}});
    StepUntil([&] { return service.NextFault == Reply::None; });
    Do(PassLap);
    // The new points must be in the game before the claim is answered, or the answer would not be
    // older than the state.
    StepUntil([&] { return points() > before; });
    int32_t after = points();
    service.Server.Release();
    EXPECT_TRUE(Finish(claiming).Success);
    // The claim succeeds, and its older count of points must not replace the newer one.
    EXPECT_EQ(points(), after);
}

TEST_F(OfferLogicsTest, ATaskStaysDoneThoughAnOlderAnswerComesLate)
{
    Play<OfferTaskChainService>();
    Do(VisitShop);
    // One of five visits is known before the restart, so the held answer to Init is about a task
    // that isn't done.
    StepUntil([&] { return Info<OfferTaskChainService>().State->progress[0].progress == 1; });
    Finish(Get<KitFiles>().WriteOut());
    Start();
    auto& tasks = Get<OfferTaskChainService>();
    Spoil(Reply::ComesLate);
    auto start = tasks.Init();
    StepUntil([&] { return service.NextFault == Reply::None; });
    // With the four visits here there are five, and the task is done while Init still waits.
    Do(VisitShop, 4);
    StepUntil([&] { return tasks.CanClaim("task_chain"); });
    service.Server.Release();
    EXPECT_TRUE(Finish(start));
    EXPECT_TRUE(tasks.CanClaim("task_chain"));
    Wait(TimeSpan::FromDays(8));
    ComeBy<OfferTaskChainService>();
    // Position 0 means that the finished task still waits for its claim after eight days. Had the
    // old answer won, the task would have ended as undone and position 1 would follow.
    EXPECT_EQ(Info<OfferTaskChainService>().State->position, 0) << "the prize is lost";
}

TEST_F(OfferLogicsTest, ATaskIsDoneThoughItsNoticeGotLost)
{
    Play<OfferTaskChainService>();
    service.Change([](SampleShop& shop) { shop.PROGRESSED.Clear(); }); // there is no connection
    Do(VisitShop, 5);
    // The visits brought no notice. The news of a connection makes the service catch up with the
    // server.
    Get<NotifyService>().CONNECTED.Invoke();
    game->runtime.Step(5);
    StepUntil([&] { return Get<OfferTaskChainService>().CanClaim("task_chain"); });
    Wait(TimeSpan::FromDays(8));
    ComeBy<OfferTaskChainService>();
    EXPECT_EQ(Info<OfferTaskChainService>().State->position, 0) << "the prize is lost";
}

TEST_F(OfferLogicsTest, NothingIsWonAgainThatAnotherDeviceHasTaken)
{
    Play<OfferTaskChainService>();
    Do(VisitShop, 5);
    auto& tasks = Get<OfferTaskChainService>();
    StepUntil([&] { return tasks.CanClaim("task_chain"); });
    // The claim below has to name the same run of the task, which its hash tells.
    String hash = Info<OfferTaskChainService>().State->hash;
    // The claim is put to the server directly, as from another device, and this game hears nothing
    // of it.
    service.Change([&](SampleShop& shop) {
        shop.Answer(account->UserId, LogicActionRequestData::path,
            ToJson(LogicActionRequestData{
                .key = "task_chain", .hash = hash, .action = "claim", .data = {.next = "task_dice_5"}}));
    });
    // The prize is gone, so the claim fails. The game still learns that the task is over and moves
    // to the next one.
    EXPECT_FALSE(Finish(tasks.Claim("task_chain")));
    EXPECT_EQ(Info<OfferTaskChainService>().State->position, 1);
}

TEST_F(OfferLogicsTest, ATaskThatIsOverGoesAtTheNextMomentOfTheGame)
{
    Play<OfferTaskChainService>();
    Wait(TimeSpan::FromDays(8));
    // A trigger other than the usual one is enough to end the task and to begin the next.
    Finish(Get<OfferTaskChainService>().Generate("noDice", player()));
    EXPECT_EQ(Info<OfferTaskChainService>().State->position, 1);
}

TEST_F(OfferLogicsTest, TasksThatTheServerHasForgottenMakeRoomForTheNewOnes)
{
    // In the second round the game still holds the tasks of "v1", whose snapshot the server
    // answers with 404. They must give way to "v2" instead of blocking it.
    for (int32_t version : {1, 2}) {
        service.Restock(FromJson<OfferResponseData>(fmt::format(R"({{"n":{0},"off":[{{"key":"a"}}],"log":[{{
            "typ":10,"key":"tasks","dat":{{"hash":"v{0}","con":[{{"key":"all","cfg":{{
                "placements":["MainScreenTrigger"],"chain":[{{"offer":"a","duration":60,
                "goals":[{{"action":1,"goal":1}}]}}]}}}}]}}}}]}})",
            version)));
        Start();
        service.Server.Answer({.status = 404, .path = "/v1/snapshot"});
        Begin<OfferTaskChainService>();
        EXPECT_EQ(Get<OfferTaskChainService>().GetInfo("tasks")->State->hash, fmt::format("v{}", version));
        Finish(Get<KitFiles>().WriteOut());
        // The task lasts 60 seconds, so it is over before the next round.
        Wait(TimeSpan::FromSeconds(61));
    }
}

TEST_F(OfferLogicsTest, TheGameSaysForWhomATaskIs)
{
    struct Game : Tracked, IGameCheckContextService {
        int32_t level = 5;
        CheckContext player;
        const CheckContext& GetCheckContext() override
        {
            // The level is put in anew at each question, so a change of the field counts from the
            // next check on.
            player.customFields.Put("level", level);
            return player;
        }
    };
    service.Restock(FromJson<OfferResponseData>(R"({"n":7,"off":[
        {"key":"a","con":[{"suf":"pro","fil":{"level":5}}]}, {"key":"b","con":[{"suf":"master","fil":{"level":9}}]},
        {"key":"c","pk":{"key":"c","id":"c","flg":1}}],"log":[{"typ":10,"key":"tasks","dat":{"hash":"x","con":[
        {"key":"new","fil":{"level":1}, "cfg":{"placements":["MainScreenTrigger"],"chain":[{"offer":"c"}]}},
        {"key":"all","cfg":{"placements":["MainScreenTrigger"],
            "chain":[{"offer":"a"},{"offer":"b"},{"offer":"a"}]}}]}}]})"));
    Start();
    Game player;
    // Set before the service begins, because the first task is already chosen by the level.
    Get<OfferTaskChainService>().SetCheckContextService(&player);
    Begin<OfferTaskChainService>();
    auto present = [&] { return Get<OfferTaskChainService>().GetInfo("tasks")->Offers[0].ExtKey(); };
    EXPECT_EQ(present(), "a:pro");
    player.level = 9;
    // The next task is chosen at the moment of the claim. With level 9 this is the variant
    // "master" of "b".
    EXPECT_TRUE(Finish(Get<OfferTaskChainService>().Claim("tasks")));
    EXPECT_EQ(present(), "b:master");
    // Level 1 fits the config "new" as well, but the running chain stays with its own. Its third
    // task is "a" without a variant, since "pro" needs level 5.
    player.level = 1;
    EXPECT_TRUE(Finish(Get<OfferTaskChainService>().Claim("tasks")));
    player.level = 5;
    // Level 5 would now give "a:pro". The task was chosen at level 1 and keeps the offer it began
    // with.
    EXPECT_EQ(present(), "a") << "as it was promised";
}
