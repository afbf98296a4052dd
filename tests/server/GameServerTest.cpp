/*
 * Checks how calls on the board, city and profile servers become requests, in what order these
 * leave, and what happens when an answer is late, lost or a refusal. Tests script the service
 * through answer and delay, let time pass with Step() or Finish(), and then compare the recorded
 * requests and errors. A throw or an upgrade that finally fails brings an error and stops all
 * sending until the next Connect(), while the profile calls tested here fail quietly or are
 * repeated until the service decides. A refused upgrade can also wait for an earlier claim that is
 * still undecided, since that claim may bring the money it lacked.
 */
#include "base/Time.h"
#include "engine/platform/App.h"
#include "sdk/gameservices/GameServicesTest.h"
#include "server/BoardServer.h"
#include "server/CityServer.h"
#include "server/ProfileServer.h"
#include "server/ServerTest.h"

using namespace Game;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// Plays the part of the game's state holders. It keeps one sign of each state, a key or a count,
// by which a test can tell what was handed over.
struct CardsKeeper : Manager,
                     IStateKeeper<Profile::CardsState>,
                     IStateKeeper<List<SignedBooster>>,
                     IStateKeeper<List<Profile::PurchaseDto>> {
    using KnownAs = Interfaces<IStateKeeper<Profile::CardsState>, IStateKeeper<List<SignedBooster>>,
        IStateKeeper<List<Profile::PurchaseDto>>>;

    void SetState(Nested<Profile::CardsState> state) override { collection = state->CollectionRootKey; }
    void SetState(List<SignedBooster> state) override { boosters = state.Count(); }
    void SetState(List<Profile::PurchaseDto> state) override { purchases = state.Count(); }

    String collection;
    int32_t boosters = 0;
    int32_t purchases = 0;
};

struct GameServerTest : ServerTest {
    // The servers and the keeper are installed before Initialize(), and connecting comes last.
    // Tests that need other limits call Connect() again.
    GameServerTest()
    {
        context.Install<INtpTimer>(std::make_shared<TestTimer>());
        context.Install<BoardServer>();
        context.Install<CityServer>();
        context.Install<ProfileServer>();
        context.Install<CardsKeeper>();
        context.Initialize();
        rpc->Connect({}, "token");
    }

    BoardServer& Board() { return *context.Get<BoardServer>(); }
    CityServer& City() { return *context.Get<CityServer>(); }
    ProfileServer& Profile() { return *context.Get<ProfileServer>(); }

    // Drops the result, so a failed upgrade shows in errors or in the requests.
    void Upgrade(int32_t city, std::string key, bool isFree = false)
    {
        City().UpgradeItem(city, key, {}, {}, isFree);
    }
};

TEST_F(GameServerTest, ObserversHearOfAMoveBeforeItsMaker)
{
    std::string told;
    rpc->SENDING.Add(&context, [&](const RpcMove& move) {
        told += fmt::format("{} leaves, ", move.Request.As<Board::RollDiceRequest>()->Multiplier);
    });
    rpc->ANSWERED.Add(&context, [&](const RpcMove& move) {
        auto* payload = move.Payload.As<BoardPlayPayload>();
        told += fmt::format("{} shields, {} dice, ", payload->Shields,
            move.Answer.As<Board::RollDiceResponse>()->DicesState->Amount);
    });
    answer = [](const WebQuery&) { return WebAnswer::Of(200, R"({"DicesState":{"Amount":9}})"); };
    auto play = Board().Play({.Multiplier = 5}, {.Shields = 2});
    told += play.IsDone() ? "done, " : "waits, ";
    EXPECT_TRUE(Finish(play));
    // The request leaves inside Play(), so "5 leaves" comes before "waits". By the time the play
    // is finished, the listeners of ANSWERED have had both the payload and the answer.
    EXPECT_EQ(told, "5 leaves, waits, 2 shields, 9 dice, ");
    EXPECT_EQ(requests[0].url, "https://board.invalid/api/v1/Game/dice/roll");
    EXPECT_EQ(*requests[0].headers.Find("Authorization"), "Bearer token");
    EXPECT_EQ(*requests[0].headers.Find("X-Time"), "1714979289000"); // whatever the device's clock says
    // The 5 belongs to the request itself. The payload has a Multiplier of its own, which wasn't
    // set and goes out as 0 beside the shields.
    EXPECT_THAT(Sent(), ElementsAre(HasSubstr(R"("Type":1,"Multiplier":0,"Shields":2,"Strategy":0})")));
}

TEST_F(GameServerTest, ALostThrowIsRepeatedBeforeTheNextOne)
{
    std::string cells;
    Board().ROLLED.Add(&context,
        [&](const Board::RollDiceResponse& answer) { cells += fmt::format("{} ", answer.GameState->Cell); });
    rpc->Connect({.RetryLimit = 1}, "token");
    answer = [this](const WebQuery& query) {
        if (requests.size() == 1)
            return WebAnswer::Failed(WebResult::ConnectionError, "cut");
        // The cell is the number of requests so far: request 1 is cut, its repeat is number 2 and
        // the second throw is number 3.
        return WebAnswer::Of(200, fmt::format(R"({{"GameState":{{"Cell":{}}}}})", requests.size()));
    };
    auto first = Board().Play({}, {});
    auto second = Board().Play({}, {});
    EXPECT_TRUE(Finish(first) && Finish(second));
    EXPECT_EQ(cells, "2 3 ");
}

TEST_F(GameServerTest, OfflineNothingIsSentAndNobodyComplains)
{
    // Showing an error is what takes the game offline. The list is cleared afterwards so that the
    // last check sees new errors alone.
    rpc->ShowError(RpcNetworkState::SyncError);
    errors.clear();
    rpc->SENDING.Add(&context, [](const RpcMove&) { ADD_FAILURE(); });
    EXPECT_FALSE(Finish(Board().Play({}, {})));
    EXPECT_FALSE(Finish(Profile().FetchFullGameState()));
    EXPECT_TRUE(Profile().ActivateBoosterItem("fast").Result().empty());
    Upgrade(1, "house");
    // This call doesn't fail at once like the others: it is still open after one step and gives
    // false after 0.2 seconds more.
    auto opponent = Board().OpponentShutDown();
    Step();
    EXPECT_FALSE(opponent.IsDone());
    runtime.Step(0.2f);
    EXPECT_FALSE(opponent.Result());
    EXPECT_TRUE(requests.empty() && errors.empty());
}

TEST_F(GameServerTest, OnlyThrowsAndHousesMustBeConfirmed)
{
    using enum RpcNetworkState;
    // A status of 0 makes the answer a cut connection. Each status gets two rounds, one ending in
    // an upgrade and one in a throw, and Connect() has to open each round because the error of the
    // previous one stopped all sending.
    for (auto [status, state] :
        {std::pair(400, SyncError), {401, Unauthorized}, {404, ServerNotReachable}, {409, ServerNotReachable},
            {429, ServerNotReachable}, {500, ServerNotReachable}, {0, NetworkNotReachable}}) {
        answer = [status = status](const WebQuery&) {
            return status ? WebAnswer::Of(status, R"({"code":1})")
                          : WebAnswer::Failed(WebResult::ConnectionError, "cut");
        };
        for (bool isThrow : {false, true}) {
            rpc->Connect({}, "token");
            EXPECT_FALSE(Finish(Board().FetchState()));
            EXPECT_FALSE(Finish(Board().MultiplierSet(2, {})));
            EXPECT_FALSE(Finish(Board().OpponentShutDown()));
            EXPECT_FALSE(Finish(Profile().CalendarCompleteDaily()));
            EXPECT_TRUE(Finish(Profile().ActivateBoosterEvent("boosters", "all")).empty());
            EXPECT_TRUE(errors.empty()) << status;
            // Five calls have failed without an error up to here. The one that follows has to
            // bring exactly one.
            if (isThrow)
                Board().Play({}, {});
            else
                Upgrade(1, "house");
            Step(20);
            EXPECT_THAT(std::exchange(errors, {}), ElementsAre(state)) << status;
        }
    }
}

TEST_F(GameServerTest, WhatTheServiceHasntDecidedOnIsToldOnceMoreAheadOfTheNextChange)
{
    // Gives the order of the requests for a chest and the two throws after it. A repeat keeps its
    // CorrelationId, so whatever shares the id of the first request is the chest.
    auto send = [this](int32_t status) {
        answer = [](const WebQuery&) { return WebAnswer::Of(200, "{}"); };
        Step(200); // gives requests that are still waiting the time to succeed
        answer = [status](const WebQuery& query) {
            return WebAnswer::Of(query.url.ends_with("Chest/open") ? status : 200, "{}");
        };
        Finish(Board().Play({}, {}));
        requests.clear();
        Profile().OpenChest("iron");
        for (int32_t i = 0; i < 2; ++i)
            Finish(Board().Play({}, {}));
        std::string ids;
        for (const WebQuery& request : requests)
            ids += *request.headers.Find("CorrelationId") == *requests[0].headers.Find("CorrelationId")
                       ? "chest "
                       : "throw ";
        return ids;
    };
    EXPECT_EQ(send(200), "chest throw throw ");
    // 409 is a decision against the chest and ends the matter. 429 and 500 decide nothing, so the
    // chest goes out again before the first throw, but not once more before the second.
    EXPECT_EQ(send(409), "chest throw throw ");
    EXPECT_EQ(send(429), "chest chest throw throw ");
    EXPECT_EQ(send(500), "chest chest throw throw ");
}

TEST_F(GameServerTest, WhatNobodyHasAnsweredIsToldAgainInAPauseAndInOrder)
{
    bool isCut = true;
    answer = [&](const WebQuery&) {
        return isCut ? WebAnswer::Failed(WebResult::ConnectionError, "cut") : WebAnswer::Of(200, "{}");
    };
    Profile().CalendarCompleteDaily();
    Profile().OpenChest("iron");
    Step(300);
    isCut = false;
    // Called to drop what was sent during the cut, so that the last check sees the repeats alone.
    Sent();
    App::InjectPause(true); // a pause sends what is waiting, because the game may be killed in it
    App::InjectPause(false);
    Step(10);
    EXPECT_THAT(Sent(), ElementsAre(StartsWith("Calendar/daily/reward"), StartsWith("Chest/open")));
}

TEST_F(GameServerTest, WhatOneServiceCantDecideOnNeitherGetsLostNorHoldsUpTheOthers)
{
    bool isInTrouble = true;
    answer = [&](const WebQuery& query) {
        return WebAnswer::Of(isInTrouble && !query.url.ends_with("roll") ? 500 : 200, "{}");
    };
    Profile().OpenChest("iron");
    for (int32_t step : {1, 2})
        Profile().SetTutorialStep(7, step);
    for (int32_t i = 0; i < 10; ++i)
        Finish(Board().Play({}, {}));
    // Ten throws leave room for fewer than ten other requests. Repeating the three undecided calls
    // before each throw would take thirty.
    EXPECT_LT(requests.size(), 20);
    Step(600);
    isInTrouble = false;
    Sent();
    Step(1200);
    // Step 1 is missing because step 2 of the same tutorial has replaced it while it was waiting.
    EXPECT_THAT(Sent(), ElementsAre(StartsWith("Chest/open"), HasSubstr(R"("Type":7,"Step":2)")));
}

TEST_F(GameServerTest, AfterAnOutageThePlayerCanSpendWhatWasWonInIt)
{
    bool isOut = true, isPaid = false;
    answer = [&](const WebQuery& query) {
        // The reward pays once it is taken after the outage. An upgrade that came before it would
        // get 400, and a final 400 brings an error, so the empty list at the end shows that the
        // upgrade got its turn behind the reward.
        isPaid = isPaid || (!isOut && query.url.ends_with("Reward/take"));
        return WebAnswer::Of(isOut ? 503 : isPaid ? 200 : 400, "{}");
    };
    rpc->Connect({.RetryLimit = 3}, "token");
    Profile().CollectReward({"letter"}, {});
    Step(200);
    Upgrade(1, "house");
    Step(10);
    isOut = false;
    Step(100);
    EXPECT_THAT(Sent().back(), StartsWith("Game/upgrade"));
    EXPECT_TRUE(errors.empty());
}

TEST_F(GameServerTest, AHouseWaitsForTheMoneyOfAClaimUntilTheServiceHasDecided)
{
    for (int32_t decision : {200, 409}) {
        bool isOut = true, isPaid = false;
        std::string sent;
        answer = [&](const WebQuery& query) {
            bool isHouse = query.url.ends_with("upgrade");
            // The 503 returns before anything is noted, so sent holds decided requests alone. The
            // upgrade gets through even during the outage and is refused for lack of money.
            if (isOut && !isHouse)
                return WebAnswer::Of(503);
            isPaid = isPaid || (!isHouse && decision == 200);
            sent += isHouse ? "house " : "claim ";
            return WebAnswer::Of(isHouse ? (isPaid ? 200 : 400) : decision, R"({"code":1})");
        };
        rpc->Connect({.RetryLimit = 3}, "token");
        auto claim = Profile().ClaimChallengeTask("race", "first");
        Step(100);
        EXPECT_FALSE(rpc->IsAhead());
        Upgrade(1, "house");
        Step(100);
        // The refusal isn't reported yet, because the claim before it is still undecided and may
        // pay for the house.
        EXPECT_EQ(sent, "house ");
        isOut = false;
        Step(100);
        EXPECT_EQ(sent, "house claim house ");
        EXPECT_EQ(Finish(claim), decision == 200);
        // With 200 the second try of the house is paid. With 409 no money will come, so its second
        // 400 is final and brings the error. Nothing clears the errors between the rounds, so 409
        // has to stay the last one.
        EXPECT_EQ(errors.empty(), decision == 200);
    }
}

TEST_F(GameServerTest, ASlowAnswerCountsAndKeepsNobodyWaitingForLong)
{
    delay = [](const WebQuery& query) { return query.url.ends_with("roll") ? 0 : 8; };
    Profile().OpenChest("iron");
    for (int32_t step = 0; step < 9; ++step)
        Profile().SetTutorialStep(7, step);
    auto calendar = Profile().CalendarCompleteDaily();
    double before = Time::RealSinceStart();
    for (int32_t i = 0; i < 3; ++i)
        EXPECT_TRUE(Finish(Board().Play({}, {})));
    // The calls before the throws need 8 seconds for their answers. The three throws together take
    // less, so they don't wait for these answers to the end.
    EXPECT_LT(Time::RealSinceStart() - before, 8);
    EXPECT_FALSE(rpc->IsAhead());
    EXPECT_TRUE(Finish(calendar));
    Step(6000);
    // No tutorial step replaces another here, since all nine are sent and answered, just late. The
    // 6000 seconds give a needless repeat the time to show up.
    EXPECT_EQ(requests.size(), 1 + 9 + 1 + 3); // each once
}

TEST_F(GameServerTest, WhatIsRefusedForLackOfSomethingElseIsSentBehindIt)
{
    double end = Time::RealSinceStart() + 20; // of the trouble
    std::string done;
    // The service accepts "select" after "collect" and the upgrade after "take", and answers 400
    // to whatever comes too early. The two that the others depend on get 503 for the first 20
    // seconds. Accepted operations are noted in done, so one that is accepted twice would appear
    // twice.
    answer = [&](const WebQuery& query) {
        std::string operation = query.url.substr(query.url.rfind('/') + 1);
        if (operation == "take" || operation == "collect") {
            if (Time::RealSinceStart() < end)
                return WebAnswer::Of(503);
        } else if (done.find(operation == "select" ? "collect" : "take") == done.npos) {
            return WebAnswer::Of(400, "{}");
        }
        done += operation + " ";
        return WebAnswer::Of(200, "{}");
    };
    Profile().CollectReward({"letter"}, {});
    Profile().CollectSkin("hat");
    Profile().SelectSkin(Shared::Profile::SkinType::Tokens, "hat");
    Upgrade(1, "house");
    Step(6000);
    EXPECT_EQ(done, "take collect select upgrade ");
    EXPECT_TRUE(errors.empty());
}

// The service repeats what it has said to a request, and here its first refusal gets lost.
TEST_F(GameServerTest, ARefusalThatIsOlderThanWhatWasLackingIsntTheLastWord)
{
    for (bool isHouse : {true, false}) {
        bool isCut = true, isPaid = false;
        int32_t done = 0;
        std::map<std::string, int32_t> said;
        // The first decision on a CorrelationId is stored and repeated. The house or chest comes
        // while the reward is still cut off, so 400 is stored for it, but that answer is lost and
        // ends the cut. Then the reward is taken, yet the old id still gets 400. A new id is
        // needed for a 200, and done counts these.
        answer = [&](const WebQuery& query) {
            auto lost = WebAnswer::Failed(WebResult::ConnectionError, "cut");
            bool pays = query.url.ends_with("take");
            if (pays && isCut)
                return lost;
            isPaid = isPaid || pays;
            auto [known, isNew] = said.try_emplace(*query.headers.Find("CorrelationId"), isPaid ? 200 : 400);
            done += isNew && isPaid && !pays;
            return std::exchange(isCut, false) ? lost : WebAnswer::Of(known->second, R"({"code":1})");
        };
        // The flag doubles as the limit: one retry for the house, none for the chest.
        rpc->Connect({.RetryLimit = isHouse}, "token");
        Profile().CollectReward({"letter"}, {});
        if (isHouse)
            Upgrade(1, "house");
        else
            Profile().OpenChest("iron");
        Step(600);
        EXPECT_EQ(done, 1) << isHouse;
        EXPECT_TRUE(errors.empty());
    }
}

TEST_F(GameServerTest, ARefusedBetHoldsUpNoThrow)
{
    // The reward stays undecided for the whole test. A refused bet could wait for it as an upgrade
    // does, but the throw behind the bet still has to be through within 10 seconds.
    answer = [](const WebQuery& query) {
        return WebAnswer::Of(query.url.ends_with("take")             ? 503
                             : query.url.ends_with("multiplier/set") ? 400
                                                                     : 200,
            "{}");
    };
    Profile().CollectReward({"letter"}, {});
    Step(200);
    double before = Time::RealSinceStart();
    Board().MultiplierSet(5, {});
    EXPECT_TRUE(Finish(Board().Play({}, {})));
    EXPECT_LT(Time::RealSinceStart() - before, 10);
}

// After an outage, for example, in which the answer to that one was lost.
TEST_F(GameServerTest, AThrowComesAgainBehindItsBetWhenTheServiceHasAnotherOne)
{
    for (int32_t refusal : {400, 409}) { // with 409 it may have played the throw
        int32_t bet = 5, played = 0;
        // The service holds a bet of 5 and refuses a throw with 1. After a 400 the bet of 1 is
        // sent, which sets it here, and the repeated throw matches and is played. After a 409
        // there is no second try: nothing is played and an error is shown.
        answer = [&](const WebQuery& query) {
            auto wanted = Json::Parse(ByteView(query.body).Text())["Multiplier"].As<int32_t>();
            bool isThrow = query.url.ends_with("roll"), isFine = !isThrow || wanted == bet;
            bet = isThrow ? bet : wanted;
            played += isThrow && isFine;
            return WebAnswer::Of(isFine ? 200 : refusal, "{}");
        };
        rpc->Connect({}, "token");
        EXPECT_EQ(Finish(Board().Play({.Multiplier = 1}, {})), refusal == 400);
        EXPECT_EQ(played, refusal == 400);
        EXPECT_EQ(errors.empty(), refusal == 400);
    }
}

TEST_F(GameServerTest, NoThrowWaitsUntilAnEventIsJoinedOrAnOpponentFound)
{
    // The four calls below take 9 seconds to be answered, and the throw has to pass them in less
    // than one.
    delay = [](const WebQuery& query) { return query.url.ends_with("roll") ? 0 : 9; };
    Profile().ActivateBoosterEvent("boosters", "all");
    Profile().ActivateChallenge("challenge", "all");
    Profile().ActivateThimble("cups", "all");
    Board().OpponentShutDown();
    double before = Time::RealSinceStart();
    EXPECT_TRUE(Finish(Board().Play({}, {})));
    EXPECT_LT(Time::RealSinceStart() - before, 1);
}

TEST_F(GameServerTest, UpgradesOfOneCityTravelTogether)
{
    rpc->Connect({.BatchLimit = 2}, "token");
    // This one leaves at once and alone, and the others gather behind it.
    Upgrade(1, "first");
    Upgrade(1, "a");
    Upgrade(2, "b");
    Upgrade(1, "c");
    Upgrade(1, "d");
    Upgrade(1, "free", true);
    Upgrade(1, "e");
    Step(20);

    std::string keys;
    for (std::string_view line : Sent()) {
        keys += line.starts_with("Game/upgrade/batch") ? "batch" : "one";
        for (size_t at = 0; (at = line.find("\"UpgradeKey\":\"", at)) != line.npos;) {
            // 14 is the length of the text searched for. Moving past it reaches the key and keeps
            // the next search from finding the same place again.
            at += 14;
            keys += fmt::format(" {}", line.substr(at, line.find('"', at) - at));
        }
        keys += ", ";
    }
    // With a limit of 2, c joins a and passes b, which belongs to another city, and d no longer
    // fits. The free upgrade travels alone, and e doesn't pass it to join d.
    EXPECT_EQ(keys, "one first, batch a c, one b, one d, one free, one e, ");
}

TEST_F(GameServerTest, WhatWasBuiltBeforeAThrowGoesBeforeIt)
{
    Upgrade(1, "a");
    Upgrade(1, "b");
    Upgrade(1, "c");
    Board().Play({}, {});
    Upgrade(1, "d");
    EXPECT_TRUE(rpc->IsAhead());
    Step(20);
    EXPECT_FALSE(rpc->IsAhead());
    // The brace is where the body starts, which tells a single upgrade from a batch. The last
    // upgrade travels alone because the throw lies between it and the others.
    EXPECT_THAT(Sent(), ElementsAre(StartsWith("Game/upgrade{"), StartsWith("Game/upgrade/batch"),
                            StartsWith("Game/dice/roll"), StartsWith("Game/upgrade{")));
}

TEST_F(GameServerTest, AfterALostConnectionNothingMoreIsSent)
{
    answer = [](const WebQuery& query) {
        return WebAnswer::Of(query.url.ends_with("roll") ? 500 : 200, "{}");
    };
    Profile().OpenPack("all", "gold", {{.Booster = Poly<Booster>(CardPackBooster{.Multiplier = 1.5})}});
    Board().Play({}, {});
    Profile().OpenChest("iron");
    Step(20);
    // The throw appears once, as Connect() was given no retry limit here, and its error keeps the
    // chest from being sent at all.
    EXPECT_THAT(Sent(), ElementsAre(HasSubstr(R"("BoosterMult":1.5)"), StartsWith("Game/dice/roll")));
    EXPECT_THAT(errors, ElementsAre(RpcNetworkState::ServerNotReachable));
}

TEST_F(GameServerTest, FetchesReachTheKeepers)
{
    // One answer carries two states, and each reaches the keeper through its own SetState().
    answer = [](const WebQuery&) {
        return WebAnswer::Of(
            200, R"({"CardsSeasonState":{"CollectionRootKey":"spring"},"ActiveBoosters":[{},{}]})");
    };
    EXPECT_TRUE(Finish(Profile().FetchFullGameState()));
    EXPECT_EQ(context.Get<CardsKeeper>()->collection, "spring");
    EXPECT_EQ(context.Get<CardsKeeper>()->boosters, 2);
}

TEST_F(GameServerTest, ALateListOfPurchasesDropsNoNewerOnes)
{
    answer = [this](const WebQuery&) {
        return WebAnswer::Of(
            200, requests.size() == 1 ? R"({"Purchases":[{}]})" : R"({"Purchases":[{},{}]})");
    };
    // The first request is answered five seconds late and the second at once, so the older list
    // arrives last. Its fetch still succeeds, but the keeper has to stay at the two purchases of
    // the newer one.
    delay = [this](const WebQuery&) { return requests.size() == 1 ? 5 : 0; };
    auto older = Profile().FetchPurchases();
    EXPECT_TRUE(Finish(Profile().FetchPurchases()));
    EXPECT_FALSE(older.IsDone());
    EXPECT_TRUE(Finish(older));
    EXPECT_EQ(context.Get<CardsKeeper>()->purchases, 2);
}
