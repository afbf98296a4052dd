/*
 * Tests the dice, the bet and the throw against a service that is faked within the program.
 * Restore puts a state in place and begins a session with it, Throw taps the play button, and what
 * goes out is gathered in requests, where Sent looks up the newest of a kind. That list grows
 * during a test, so it has to be cleared before a later round is judged by it.
 */
#include "app/kit/PushNotificationsManager.h"
#include "engine/net/WebRequest.h"
#include "engine/services/Notifications.h"
#include "game/BoardFixture.h"
#include "sdk/time/INtpTimer.h"
#include "server/RpcManager.h"

using namespace Game;

namespace {

struct DiceTest : BoardFixture {
    // Begins with this state, as after a start.
    void Restore(Board::DicesState state)
    {
        dices.SetState(state);
        Get<GameStorageManager>().Begin();
    }

    void Throw()
    {
        Get<GamePlayButtonManager>().Press();
        Get<GamePlayButtonManager>().Release();
    }

    // The newest of its kind.
    template <class Request> const Request* Sent() const
    {
        for (auto sent = requests.rbegin(); sent != requests.rend(); ++sent) {
            if (const auto* request = sent->As<Request>())
                return request;
        }
        return nullptr;
    }

    // These can be bound here because the base constructor has installed both managers by then.
    GameDiceProgressManager& dices = Get<GameDiceProgressManager>();
    GameMultiplierManager& bet = Get<GameMultiplierManager>();
    std::vector<Poly<Record>> requests;

    void SetUp() override
    {
        SkipGames();
        Web::Fake([](const WebQuery&) { return WebAnswer::Of(200, "{}"); });
        Get<RpcManager>().Connect({}, "token");
        Get<RpcManager>().SENDING.Add(
            &context, [this](const RpcMove& move) { requests.push_back(move.Request); });
    }
    // Some tests give the fake references to their own locals, so it is not left in place for the
    // next test.
    void TearDown() override { Web::Stop(); }
};

}

TEST_F(DiceTest, ComeBackWithTimeUpToTheLimit)
{
    int64_t refilled = 0;
    dices.DICE_REFILL.Add(&context, [&](int64_t count) { refilled += count; });
    dices.AddDices(-7);
    Seconds(1770, 30);
    // Dice come five at a time every 1800 seconds: after 1770 there are still 43, after 1830 there
    // are 48, and the next portion is cut to 2 at the limit of 50.
    EXPECT_EQ(dices.Amount(), 43);
    Seconds(60, 30);
    EXPECT_EQ(dices.Amount(), 48);
    Seconds(3600, 30);
    EXPECT_EQ(dices.Amount(), 50);
    EXPECT_EQ(refilled, 7);
}

// Dice that still fly to the player already count towards the full pool, as they do at the service.
TEST_F(DiceTest, ThoseOnTheirWayFillThePoolToo)
{
    dices.AddDices(-7);
    Get<OwedItems>().Add({{DiceItem(), 4}});
    Seconds(3600, 30);
    // 43 dice and 4 on their way leave room for 3, which makes 46; the 4 are added when they are
    // paid.
    EXPECT_EQ(dices.Amount(), 46);
    Get<OwedItems>().PayAll();
    EXPECT_EQ(dices.Amount(), 50);
}

TEST_F(DiceTest, ASessionBeginsWithTheBetThatSuitsThem)
{
    struct Case {
        int64_t amount;
        int32_t before, bet;
    };
    for (auto [amount, before, expected] : {Case{30, 3, 1}, Case{120, 0, 2}, Case{2000, 1, 20}}) {
        Restore({.Amount = amount, .Multiplier = before});
        requests.clear();
        bet.SetSessionMultiplier();
        EXPECT_EQ(bet.CurrentMultiplier(), expected) << amount;
        EXPECT_EQ(Sent<Board::MultiplierSetRequest>()->Multiplier, expected);
    }
}

TEST_F(DiceTest, AThrowWaitsForItsBetAndGoesBackToTheLastOneThatTheServiceHasTaken)
{
    // The status for the bet, the retries, and the bet that the throw must carry. A refusal (400)
    // and retries that run out both lead back to 1; with 99 retries the throw must not wait for
    // the end of them either.
    for (auto [status, retryLimit, expected] :
        {std::tuple(200, 0, 2), {400, 0, 1}, {500, 3, 1}, {500, 99, 1}}) {
        Get<RpcManager>().Connect({.RetryLimit = retryLimit}, "token");
        Restore({.Amount = 120, .Multiplier = 1});
        Web::Fake([=](const WebQuery& query) {
            return WebAnswer::Of(query.url.ends_with("multiplier/set") ? status : 200, "{}");
        });
        requests.clear();
        bet.SetSessionMultiplier();
        EXPECT_EQ(bet.CurrentMultiplier(), 2);
        Throw();
        Seconds(6);
        ASSERT_TRUE(Sent<Board::RollDiceRequest>()) << status;
        EXPECT_EQ(Sent<Board::RollDiceRequest>()->Multiplier, expected) << status;
        Seconds(20);
    }
}

TEST_F(DiceTest, AThrowWithTheFirstBetWaitsForTheOthersThatWereChosenInBetween)
{
    Restore({.Amount = 120, .Multiplier = 1});
    bool isLost = false;
    int32_t taken = 1, thrown = 0, highest = 0;
    Web::Fake([&](const WebQuery& query) {
        auto bet = Json::Parse(ByteView(query.body).Text())["Multiplier"].As<int32_t>();
        highest = std::max(highest, bet);
        // The first query for bet 1 gets a 500 and leaves taken at 2. A throw with bet 1 that came
        // before the repeated query would therefore be noted as -1.
        if (query.url.ends_with("roll"))
            thrown = bet == taken ? bet : -1;
        else if (bet == 1 && !std::exchange(isLost, true))
            return WebAnswer::Of(500);
        else
            taken = bet;
        return WebAnswer::Of(200, "{}");
    });
    // Goes through the bets until the first comes back. The bet is 1 already at the start, so the
    // condition stands at the end.
    do
        bet.TryToIncreaseMultiplier();
    while (bet.CurrentMultiplier() != 1);
    Throw();
    Seconds(6);
    EXPECT_TRUE(isLost);
    EXPECT_GT(thrown, 0);
    EXPECT_EQ(highest, 2) << "only the first and the last one are asked for";
}

TEST_F(DiceTest, AThrowComesAfterItsBetThoughAnotherOneIsStillOnItsWay)
{
    Restore({.Amount = 120, .Multiplier = 1});
    std::string taken;
    // The second function delays throws by 0 and all else by 7, so a throw sent too early would
    // overtake the bets.
    Web::Fake(
        [&](const WebQuery& query) {
            Json bet = Json::Parse(ByteView(query.body).Text())["Multiplier"];
            if (!bet.IsNull())
                taken += fmt::format("{} {} ", query.url.ends_with("roll") ? "throw" : "bet", bet.Text());
            return WebAnswer::Of(200, "{}");
        },
        [](const WebQuery& query) { return query.url.ends_with("roll") ? 0 : 7; });
    do
        bet.TryToIncreaseMultiplier();
    while (bet.CurrentMultiplier() != 1);
    Throw();
    Seconds(20);
    EXPECT_EQ(taken, "bet 2 bet 1 throw 1 ");
}

TEST_F(DiceTest, WhoeverLeavesIsRemindedWhenAllAreBack)
{
    int64_t now = Get<INtpTimer>().GetTime().dateTime.ToUnixSeconds();
    auto delays = [&](int64_t amount) {
        Restore({.Amount = amount, .RefillAt = now - 100, .Multiplier = 1});
        Notifications::CancelAll();
        Get<PushNotificationsManager>().READY_FOR_SCHEDULE_NOTIFICATIONS.Invoke();
        std::vector<int64_t> seconds;
        for (const auto& notification : Notifications::Scheduled())
            seconds.push_back(notification.delayMs / 1000);
        return seconds;
    };
    constexpr int64_t noShield = 2;
    EXPECT_THAT(delays(50), testing::UnorderedElementsAre(noShield));
    // One die is missing, so one refill is enough: 1800 seconds less the 100 that have passed.
    // With 38 dice 12 are missing, which takes three refills of 5.
    EXPECT_THAT(delays(49), testing::UnorderedElementsAre(noShield, 1700));
    EXPECT_THAT(delays(38), testing::UnorderedElementsAre(noShield, 3 * 1800 - 100));
}

TEST_F(DiceTest, FreeOnesCostNothingAndOutliveTheGame)
{
    DateTime end = Get<INtpTimer>().GetTime().dateTime + TimeSpan::FromSeconds(60);
    dices.SetUnlimitExpiresAt(end);
    EXPECT_EQ(Get<GameStorageManager>().Read<Board::DicesState>(StateFile::Dices)->UnlimitExpiresAt, end);

    // With no dice left the throw can go out just because they are free, and the amount must still
    // be 0 afterwards.
    dices.AddDices(-dices.Amount());
    Throw();
    EXPECT_TRUE(Sent<Board::RollDiceRequest>()->UnlimitedDices);
    Seconds(61, 0.5f);
    EXPECT_EQ(dices.Amount(), 0);
    EXPECT_FALSE(Get<GamePlayManager>().CanPlay());
}

TEST_F(DiceTest, TheServiceIsToldWhatCameToLieOnTheBoardSinceTheLastThrow)
{
    using enum Board::PrepareLogicType;
    // Sets the starting point: the next throw tells what came after this one.
    Throw();
    Seconds(10);
    for (int32_t house = 0; house < 10; ++house) { // their levels bring golden dice, and then a spy
        Get<GamePlayManager>().ClientEvents.CITY_UPGRADE.Invoke({});
        Seconds(0.5);
    }
    Throw();
    EXPECT_THAT(Sent<Board::RollDiceRequest>()->PrepareOrder,
        testing::ElementsAre(SpyHunt, Shields, EventPoints, Booster));
    Seconds(10);
    Throw();
    // The throw before has reported those things, so nothing is left to tell.
    EXPECT_TRUE(Sent<Board::RollDiceRequest>()->PrepareOrder.IsNull());
}

TEST_F(DiceTest, AClockThatWasAheadCostsNoTime)
{
    int64_t nextYear = Get<INtpTimer>().GetTime().dateTime.ToUnixSeconds() + 365 * 86400;
    // Neither time may be taken at its word: next year would hold the refill back for a year, and
    // 0 would fill the pool at once. Both must give one refill of 5 after 1860 seconds.
    for (int64_t refillAt : {nextYear, int64_t(0)}) {
        Restore({.Amount = 0, .RefillAt = refillAt, .Multiplier = 1});
        Seconds(1860, 30);
        EXPECT_EQ(dices.Amount(), 5) << refillAt;
    }
    Get<GameCommunityChestManager>().SetState(Board::CommunityChestState{.AvailableAt = nextYear});
    Get<GameStorageManager>().Begin();
    EXPECT_TRUE(Get<GameCommunityChestManager>().IsAvailable());
}
