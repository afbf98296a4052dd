/*
 * Checks that the prizes of fairs, challenges and boosters are paid once, whether the game is
 * killed, restarted or refused by a service. One fixture kills the game around a claim and
 * compares the balances. The online ones steer the service instead: BeginEvents starts the next
 * fair and challenge, and Refuse makes one call fail until Allow. ThrowUntil drives the play in
 * both, and the tests let calls and owed items settle before they note a balance, since later
 * arrivals would blur the comparison.
 */
#include "app/helpers/ItemsHelper.h"
#include "app/states/AppStateManager.h"
#include "clients/profile/NotifyMessages.h"
#include "features/challenges/GameChallengeTasksManager.h"
#include "features/gifts/GameGiftManager.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/GameBoosterManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/OwedItems.h"
#include "sdk/time/INtpTimer.h"
#include "server/RpcManager.h"
#include "shared/Boosters.h"
#include "start/KilledGame.h"
#include "start/OnlineGameTest.h"
#include "ui/windows/WindowId.h"

using namespace Game;

namespace {

// Throws the dice, and taps whatever comes between.
void ThrowUntil(Runtime& runtime, const std::function<bool()>& condition)
{
    // Each round makes three steps, so the limit of 3000 rounds allows 9000 of them. The condition
    // is checked before each move: if it holds at the start, nothing is thrown.
    TestDriver player(runtime, 0.1f);
    for (int32_t i = 0; !condition(); ++i) {
        ASSERT_LT(i, 3000);
        // An open window comes first, and the round number varies where it is tapped. While a turn
        // is running without a window, the loop just waits.
        if (GetRunning<WindowsManager>().TotalOpened() > 0)
            player.TapAbout(i);
        else if (GetRunning<GameStateManager>().Current() == GameState::Idle)
            player.Press("ROLL");
        player.Steps(3);
    }
}

struct EventsTest : KilledGame {
    EventsTest() : KilledGame({.queue = "{}", .hasFair = true}) {}

    void Press(const char* button)
    {
        EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
    }

    // As if he had played for a while.
    void DoTasks()
    {
        // A copy, so that counting can't change the tasks while the loop reads them. Three
        // finished tasks are what makes the "3/3" button appear.
        const auto challenge = GetRunning<GameChallengeTasksManager>().GetChallenges()[0];
        for (int32_t task = 0; task < 3; ++task) // of four
            GetRunning<GameMissionsProcessor>().Count(challenge.Tasks[task].ActionType, 60);
        player->Steps(60);
    }
};

struct OnlineEventsTest : OnlineGameTest {
    OnlineEventsTest()
    {
        StartGame();
        StatesUpTo("lobby");
        player.Steps(200);
        // From here on any error shown to the player fails the test, so the calls refused below
        // must be handled quietly.
        Get<RpcManager>().SHOW_ERROR.Add(
            &Get<IContext>(), [](RpcNetworkState state) { ADD_FAILURE() << int(state); });
    }

    List<Profile::ChallengeTaskDto> Tasks()
    {
        // There may be no challenge between the end of one and the start of the next. Tasks is
        // empty then and Done gives 0.
        auto challenges = Get<GameChallengeTasksManager>().GetChallenges();
        return challenges.empty() ? List<Profile::ChallengeTaskDto>() : challenges[0].Tasks;
    }
    // Throws until a prize of the fair is due, but not yet paid. Everything else from that throw has arrived.
    void WinPrize()
    {
        auto& fair = Get<GameCheckPointsManager>();
        // HasReward is asked about the current progress, so the loop stops at the very point where
        // the prize is due. PayAll then delivers what else is owed, which would otherwise arrive
        // later and spoil the dice counts of the callers.
        ThrowUntil(runtime, [&] { return fair.HasReward(fair.GetState()->ProgressCounter); });
        Get<OwedItems>().PayAll();
    }
    int64_t Done()
    {
        int64_t done = 0;
        for (const auto& task : Tasks())
            done += task.ProgressCounter;
        return done;
    }
    bool IsAtRest()
    {
        // Both are needed, as a window can be open while the board itself is idle.
        return Get<GameStateManager>().Current() == GameState::Idle &&
               Get<WindowsManager>().TotalOpened() == 0;
    }
    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }
    int64_t Dices() { return Get<GameDiceProgressManager>().Amount(); }
};

}

TEST_F(EventsTest, TheFairPaysOnceThoughTheGameIsKilledBeforeTheRewardIsCollected)
{
    // The first round expects 8 dice and no money, the second no dice and 4,000 in money.
    for (int32_t prize : {8, 0}) { // dice, and then money
        ThrowUntil(*runtime,
            [&] { return GetRunning<WindowsManager>().IsOpened(WindowId::RewardCheckpointsEventWindow); });
        // Noted while the reward window is open and nothing has been collected. The first kill
        // must bring the prize and the second mustn't bring it again, so both compare with the
        // same numbers.
        int64_t money = Money(), dices = Dices();
        for (int32_t i = 0; i < 2; ++i) {
            Kill();
            EXPECT_EQ(Dices(), dices + prize);
            EXPECT_EQ(Money(), money + (prize ? 0 : 4'000));
        }
    }
}

TEST_F(EventsTest, NoPrizeIsLostOrDoubledWhenTheNextFairBegins)
{
    for (double secondsAway : {0., 3. * 24 * 3600}) { // until the game is started again
        auto& fair = GetRunning<GameCheckPointsManager>();
        String name = fair.GetState()->MilestoneRootKey;
        int64_t dices = Dices();
        // Adds up the dice of all prizes of this fair, the total that must be there after each
        // restart.
        for (const auto& checkPoint : fair.GetCheckPoints())
            dices += Game::ItemsHelper::GetItemsByType(checkPoint.RewardItems, ItemType::Dice);
        // The last checkpoint holds the sum of points for the whole fair, so this one call makes
        // every prize due.
        fair.AddPoints(fair.GetCheckPoints().back().AggregatedPoints); // and nothing is paid yet
        Kill(secondsAway);
        EXPECT_EQ(Dices(), dices);
        // Even after three days away the game must come back to the same fair, with its prizes
        // paid. The manager is fetched anew because the old reference belongs to the killed game.
        EXPECT_EQ(GetRunning<GameCheckPointsManager>().GetState()->MilestoneRootKey, name);

        double midnight = double(*GetRunning<GameCheckPointsManager>().GetEnd());
        // Steps exactly to the end of the fair. The kills that follow come after 30, 60 and 90
        // frames, to hit the change to the next fair at different moments.
        runtime->Step(float(midnight - double(GetRunning<INtpTimer>().GetCurrentUnixTimeInt())));
        for (int32_t frames : {30, 60, 90}) {
            player->Steps(frames);
            Kill(secondsAway);
            EXPECT_EQ(Dices(), dices);
        }
        EXPECT_NE(GetRunning<GameCheckPointsManager>().GetState()->MilestoneRootKey, name);
        EXPECT_EQ(GetRunning<GameCheckPointsManager>().GetState()->ProgressCounter, 0);
    }
}

TEST_F(EventsTest, EachDaysSafePaysOnceThoughTheGameIsKilledAfterEveryClaim)
{
    for (int32_t day = 1; day <= 3; ++day) {
        DoTasks();
        Press("3/3");
        player->Steps(30); // the tasks are paid
        Kill();
        // The tasks bring 16,000 a day on top of the first 10,000: 26,000 after the first day and
        // 58,000 after the third.
        EXPECT_EQ(Money(), 10'000 + day * 16'000);
        Press("3/3");
        Press("pick"); // chooses the dice
        EXPECT_TRUE(player->Until([&] { return Dices() > 0 && player->Press("COLLECT"); }));
        Kill();
        // The safe adds 12 dice a day to the first 50, so 74 on the second day. The money must be
        // as before, or the tasks would have been paid again.
        EXPECT_EQ(Dices(), 50 + day * 12);
        EXPECT_EQ(Money(), 10'000 + day * 16'000);
        // A day away brings the next challenge, so the following round starts with new tasks.
        Kill(24 * 3600);
    }
}

TEST_F(OnlineEventsTest, TheServicesCountAndPayTheSame)
{
    auto isDone = [this] {
        return std::ranges::count(Tasks(), true, &Profile::ChallengeTaskDto::Completed) >= 3;
    };
    while (!isDone()) {
        // Also stops when the dice run out, since ThrowUntil would otherwise wait for an idle
        // board with nothing to throw until it reaches its limit.
        ThrowUntil(runtime, [&] { return (isDone() || Dices() == 0) && IsAtRest(); });
        runtime.Step(2 * 3600); // for more dice
    }
    int64_t money = Money(), dices = Dices();
    Press("3/3");
    Press("pick");
    // Presses on until the board is at rest, since more than one reward may have to be collected.
    EXPECT_TRUE(player.Until([&] {
        player.Press("COLLECT");
        return IsAtRest();
    }));
    player.Steps(200);
    EXPECT_GE(Money(), money + 16'000);
    EXPECT_GE(Dices(), dices + 12);

    // Read again after the lower bounds above, because the comparison across the restart is exact:
    // what the game showed and what the services kept must agree.
    money = Money();
    dices = Dices();
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    EXPECT_EQ(StatesUpTo("lobby"), anew);
    player.Steps(200);
    EXPECT_EQ(Money(), money);
    EXPECT_EQ(Dices(), dices);
}

TEST_F(OnlineEventsTest, APushBeginsTheNextFairChallengeAndBooster)
{
    auto& fair = Get<GameCheckPointsManager>();
    auto hasBooster = [this] {
        return Get<GameBoosterManager>().GetActive<PoliceEscapeBooster>().has_value();
    };
    // Both counters must have left zero first, otherwise the wait for zero after BeginEvents would
    // succeed at once and prove nothing.
    ThrowUntil(runtime, [&] { return fair.GetState()->ProgressCounter > 0 && Done() > 0; });
    player.Steps(200);
    EXPECT_FALSE(hasBooster()); // it is for players who know the police
    // Changes a copy of the state and sets it as a whole. This has to come before BeginEvents, as
    // the booster depends on the player's experience.
    auto levels = *Get<PlayerExperienceManager>().GetState();
    levels.Experience = 5;
    Get<PlayerExperienceManager>().SetState(std::move(levels));
    services.game.BeginEvents();
    EXPECT_TRUE(player.Until([&] { return fair.GetState()->ProgressCounter == 0 && Done() == 0; }));
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), testing::IsSupersetOf({"Candy fair", "0/40", "0/3"}));
    EXPECT_TRUE(hasBooster());
}

TEST_F(OnlineEventsTest, AFairBeginsThoughItCantBeFetchedAtOnce)
{
    constexpr const char* state = "CheckPoints/progress/state";
    ExpectError("response code: 503");
    auto& fair = Get<GameCheckPointsManager>();
    String last = fair.GetState()->MilestoneRootKey;
    services.game.Refuse(state, 503);
    services.game.BeginEvents();
    player.Steps(200);
    EXPECT_EQ(fair.GetState()->MilestoneRootKey, last);
    services.game.Allow(state);
    // Nothing is pushed after Allow, so a new name shows that the game asked again by itself.
    EXPECT_TRUE(player.Until([&] { return fair.GetState()->MilestoneRootKey != last; }, 60));
}

TEST_F(OnlineEventsTest, ThePrizeThatFliesAsTheFairEndsIsPaidOnce)
{
    auto& fair = Get<GameCheckPointsManager>();
    WinPrize();
    int64_t dices = Dices();
    services.game.BeginEvents();
    EXPECT_TRUE(player.Until([&] { return fair.GetState()->ProgressCounter == 0; }));
    player.Steps(100);
    // The prize is 8 dice. Paid once it gives 8 to 15 more, with what the race may add, while paid
    // twice it would give at least 16.
    EXPECT_GE(Dices(), dices + 8);
    EXPECT_LT(Dices(), dices + 16); // a step of the race may bring a few
    EXPECT_EQ(Get<AppStateManager>().Current(), AppState::Lobby);
}

TEST_F(OnlineEventsTest, APrizeThatTheServiceRefusesComesWithTheNextStart)
{
    constexpr const char* claim = "CheckPoints/step/complete";
    ExpectError(claim);
    services.game.Refuse(claim, 400);
    auto taken = [this] { return Get<GameCheckPointsManager>().GetState()->CheckPointsTaken.Count(); };
    // Waits for the prize to be taken and then for the calls to be answered. Without the second
    // wait, Allow could come early enough to let the first claim through.
    auto collect = [&](int32_t count) {
        ThrowUntil(runtime, [&] { return taken() >= count && IsAtRest(); });
        EXPECT_TRUE(player.Until([this] { return !Get<RpcManager>().IsAhead(); }));
    };
    collect(1);
    services.game.Allow(claim);
    collect(2);
    // Leaves nothing on its way, so equal dice after the restart mean that the service also knows
    // the prize whose claim it refused.
    Get<OwedItems>().PayAll();
    int64_t dices = Dices();
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    EXPECT_EQ(StatesUpTo("lobby"), anew);
    player.Steps(200);
    EXPECT_EQ(Dices(), dices);
    EXPECT_EQ(taken(), 2);
}

TEST_F(OnlineEventsTest, ALetterBringsThePrizeOfAFairThatEndedWhileHeWasAway)
{
    WinPrize();
    // The service must know of the throw that won the prize before the fair ends, or it would have
    // nothing to put in a letter.
    EXPECT_TRUE(player.Until([this] { return !Get<RpcManager>().IsAhead(); }));
    int64_t dices = Dices();
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    // Comes between the order to restart and the lobby, so the fair ends while no game is there to
    // collect from it.
    services.game.BeginEvents();
    EXPECT_EQ(StatesUpTo("lobby"), anew);
    player.Steps(200);
    // Fewer than 8 more dice means that the prize wasn't paid directly as well as by letter.
    EXPECT_LT(Dices(), dices + 8); // a step of the race may bring a few
    auto letters = Get<GameGiftManager>().GetAvailableGifts();
    // Leaves the letters that name a reward, of which there must be exactly one.
    letters.RemoveWhere([](const GiftInfo& letter) { return letter.RewardKey.empty(); });
    ASSERT_EQ(letters.Count(), 1);
    EXPECT_EQ(Game::ItemsHelper::GetItemsByType(letters[0].Items, ItemType::Dice), 8);
}

// The service may have begun this booster already, with an answer that got lost.
TEST_F(OnlineEventsTest, ABoosterThatTheServiceRefusesKeepsNoOtherWaiting)
{
    ExpectError("there is no such booster");
    Get<InventoryManager>().AddItem(BoosterItemTemplate{.BoosterKey = "double_money"}, 1);
    // This booster must start although the one before it was refused.
    Give(BoosterItemTemplate{.BoosterKey = "double_points"});
    EXPECT_TRUE(player.Until(
        [this] { return Get<GameBoosterManager>().GetActive<CheckPointsMultiplierBooster>().has_value(); }));
}

// A challenge is over, the next one has begun, and the service can't pay a prize of the first one.
struct UnpaidChallengeTest : OnlineGameTest {
    explicit UnpaidChallengeTest(const char* claim = "Challenge/reward/task", int32_t completedTasks = 1)
        : claim(claim)
    {
        services.configs.RetryLimit = 0;
        StartGame();
        StatesUpTo("lobby");
        player.Steps(200);
        ExpectError(claim);
        // Refused before any task is counted, since the claim would otherwise be paid as soon as
        // the first task is complete.
        services.game.Refuse(claim, 500);
        auto& challenges = Get<GameChallengeTasksManager>();
        // A copy, because the challenge goes away later while its tasks are still needed here.
        auto tasks = challenges.GetSegment(challenges.GetChallenges().at(0)).Tasks;
        for (int32_t i = 0; i < completedTasks; ++i) {
            // Counting the whole target completes the task in one go. Its money is added to the
            // prize that the tests expect.
            services.game.Count(tasks[i].ActionType, int32_t(tasks[i].TargetAmount));
            prize += Game::ItemsHelper::GetItemsByType(
                Get<GameItemsManager>().Convert(tasks[i].RewardItems), ItemType::Money);
        }
        player.Steps(100);
        Profile::ChallengesUpdateNotifyMessage over;
        over.UpdatedChallenges = challenges.GetChallenges();
        // Ending now makes the challenge over as soon as the message arrives. BeginEvents follows
        // after that, so the next challenge meets an unpaid one.
        over.UpdatedChallenges[0].ExpiresAt = Get<INtpTimer>().GetTime().dateTime;
        for (int32_t i = 0; i < 2; ++i) { // the same news may come late, once more
            services.Push(over);
            player.Steps(100);
        }
        services.game.BeginEvents();
    }

    bool HasNextBegun(double seconds)
    {
        // The list stays empty while the next challenge waits, so any entry means that it has
        // begun.
        return player.Until(
            [&] { return !Get<GameChallengeTasksManager>().GetChallenges().empty(); }, seconds);
    }

    std::string claim;
    int64_t prize = 0; // of the tasks, in money
};

struct UnpaidSafeTest : UnpaidChallengeTest {
    // Here the claim of the safe is refused and those of the tasks are not. Three completed tasks
    // make the safe due.
    UnpaidSafeTest() : UnpaidChallengeTest("Challenge/reward/event", 3) {}
};

TEST_F(UnpaidChallengeTest, TheNextOneWaitsUntilTheServiceHasPaid)
{
    EXPECT_FALSE(HasNextBegun(8));
    services.game.Allow(claim);
    EXPECT_TRUE(HasNextBegun(20));
    // Exactly the prize, although the news that the challenge was over came twice.
    EXPECT_EQ(Get<OwedItems>().CountOwed(MoneyItem()), prize);
}

TEST_F(UnpaidSafeTest, ThePrizesOfTheTasksDontWaitForThatOfTheSafe)
{
    auto isPaid = [this] { return Get<OwedItems>().CountOwed(MoneyItem()) == prize; };
    EXPECT_TRUE(player.Until(isPaid, 20));
    // The tasks are paid by now, so what still holds the next challenge back is the safe.
    EXPECT_FALSE(HasNextBegun(1));
}

TEST_F(UnpaidChallengeTest, TheNextOneDoesntWaitForEver)
{
    EXPECT_FALSE(HasNextBegun(8));
    // The service still refuses. After twelve hours the next challenge must begin all the same.
    runtime.Step(12 * 3600);
    EXPECT_TRUE(HasNextBegun(20));
}

TEST_F(OnlineGameTest, ThrowsAgreeWhileThereIsNoFair)
{
    services.configs.SwitchedOff = "MilestoneCheckPoints";
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    ThrowUntil(runtime, [] { return GetRunning<GamePlayManager>().GetState()->ThrowsCount == 20; });
    // Lets the service answer all twenty throws. A disagreement would have taken the game out of
    // the lobby.
    EXPECT_TRUE(player.Until([this] { return !Get<RpcManager>().IsAhead(); }));
    EXPECT_EQ(Get<AppStateManager>().Current(), AppState::Lobby);
}
