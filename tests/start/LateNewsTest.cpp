/*
 * Plays the game against its services while answers and news come late, get lost or cross a
 * midnight, a restart or a new season. The game acts at once and its calls are confirmed
 * afterwards; RpcManager tells whether it is still ahead of them. Tests move the clock in large
 * steps to reach the awkward moment, act there, and let the services catch up. Most end with
 * ExpectPeace, which restarts the game and expects the same money and dice. References to managers
 * taken before a restart belong to the old game and must be fetched again after it.
 */
#include "app/states/AppStateManager.h"
#include "base/Find.h"
#include "clients/board/NotifyMessages.h"
#include "clients/profile/NotifyMessages.h"
#include "engine/net/WebThread.h"
#include "features/calendar/GameCalendarManager.h"
#include "features/cards/GameCardsManager.h"
#include "features/challenges/GameChallengeTasksManager.h"
#include "features/missions/GameMissionsManager.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/items/OwedItems.h"
#include "game/shields/GameShieldsManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/RpcManager.h"
#include "shared/board/Shields.h"
#include "start/OnlineGameTest.h"
#include "ui/windows/WindowsManager.h"

using namespace Game;

namespace {

// The game and its services do the same, but not at the same time.
struct LateNewsTest : OnlineGameTest {
    LateNewsTest()
    {
        StartGame();
        StatesUpTo("lobby");
        player.Steps(200);
    }

    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }
    int64_t Dices() { return Get<GameDiceProgressManager>().Amount(); }

    void SleepUntilMidnight(double secondsBefore)
    {
        // At 23:00 with 5 seconds before, it steps 86400 - 82800 - 5 = 3595 seconds. A negative
        // value goes beyond midnight: -60 ends a minute into the next day. The moment asked for
        // must still lie ahead, or the step would be negative.
        double now = Get<INtpTimer>().GetTime().dateTime.TimeOfDay().TotalSeconds();
        runtime.Step(float(24 * 3600 - now - secondsBefore));
    }

    // Until the board waits again. The player leaves whatever opens.
    void Throw()
    {
        // Lets hours pass while the player can't throw.
        while (!Get<GamePlayManager>().CanPlay())
            runtime.Step(3600);
        Get<GamePlayButtonManager>().Press();
        Get<GamePlayButtonManager>().Release();
        auto isAtRest = [this] {
            // All three are needed: a quiet board may still have a window before it, or a throw
            // that the service hasn't confirmed.
            return Get<GameStateManager>().Current() == GameState::Idle &&
                   Get<WindowsManager>().TotalOpened() == 0 && !Get<RpcManager>().IsAhead();
        };
        // The first second is always played, because right after the press the board may still
        // look idle.
        for (int32_t second = 0; second == 0 || !isAtRest(); ++second) {
            ASSERT_LT(second, 2000);
            runtime.Step(1);
        }
    }
    void LeaveWindows()
    {
        // Pays what is owed before it closes the window, so that nothing is left behind. Without
        // this handler an open window would keep Throw from ever coming to rest.
        Get<WindowsManager>().OPEN.Add(&Get<IContext>(), [this](WindowId id, const AnyWindowData&) {
            Get<OwedItems>().PayAll();
            Get<WindowsManager>().Close(id);
        });
    }

    // Computes the next throw in advance, and tells whether it will bring a shield.
    bool WillCollectShield()
    {
        const Board::GameManager& now = Get<GamePlayManager>().Game();
        // Plays on copies of the settings and the state, so the running game doesn't notice. The
        // forecast holds only while nothing else changes the state before the real throw.
        Board::GameManager next;
        next.Init(Board::GameConfig(now.GetConfig()), Board::BoardState(now.GetLiveState()));
        return std::ranges::any_of(next.Play(1, {}),
            [](const auto& output) { return output->template As<Board::ShieldCollectOutput>() != nullptr; });
    }

    // Checks that the connection holds, and that a new start changes neither money nor dice.
    void ExpectPeace()
    {
        EXPECT_TRUE(player.Until([this] { return !Get<RpcManager>().IsAhead(); }));
        player.Steps(60);
        ASSERT_EQ(Get<AppStateManager>().Current(), AppState::Lobby);
        // Rewards still owed aren't part of the money yet. They are paid first, so that both sides
        // of the comparison contain them.
        Get<OwedItems>().PayAll();
        int64_t money = Money(), dices = Dices();
        Restart();
        EXPECT_EQ(Money(), money);
        EXPECT_EQ(Dices(), dices);
    }
    void Restart()
    {
        Get<AppStateManager>().SwitchToState(AppState::Restart);
        // Compares all the states on the way and not only the last, so a detour would show as
        // well.
        EXPECT_EQ(StatesUpTo("lobby"), anew);
        player.Steps(200);
    }
};

}

TEST_F(LateNewsTest, ATaskMayBePaidJustBeforeMidnight)
{
    auto& missions = Get<GameMissionsManager>();
    SleepUntilMidnight(5);
    player.Steps(60);
    // A copy, because the day's tasks are replaced at midnight while this one is still needed.
    const auto task = missions.GetState()->DailyMissions[0];
    Get<GameMissionsProcessor>().Count(task.ActionType, int32_t(task.TargetAmount));
    SleepUntilMidnight(0.1);
    services.game.LoseAnswer("Mission/daily/complete"); // so that another one comes after midnight
    ASSERT_FALSE(missions.TryCompleteDaily(0).empty());
    // Waits for the network while the game's clock stands still. The short step that follows lets
    // the game notice the loss with about 0.09 seconds of the day left, and the long one crosses
    // midnight.
    WebThread::WaitForAnswers(); // of which none comes
    runtime.Step(0.01f);
    runtime.Step(2);
    // The late request belongs to yesterday's task and must not complete the new one in its place.
    EXPECT_FALSE(missions.GetState()->DailyMissions[0].Completed);
    ExpectPeace();
}

// The game begins the next week, and the next round of safes, as soon as it has all.
TEST_F(LateNewsTest, TheCalendarMayBeginAnewBeforeItsLastGiftIsConfirmed)
{
    for (int32_t day = 1; day <= 14; ++day) {
        // Fetched anew each day, since ExpectPeace restarts the game at the end of a week.
        auto& calendar = Get<GameCalendarManager>();
        bool isLast = day % 7 == 0;
        // Days 7 and 14 end a week, and their gifts are taken a tenth of a second before midnight.
        // The other days have an hour left, so their answers come in time.
        SleepUntilMidnight(isLast ? 0.1 : 3600);
        ASSERT_FALSE(calendar.TryCompleteDaily().empty()) << day;
        if (!isLast) {
            SleepUntilMidnight(-60);
            continue;
        }
        runtime.Step(2); // before the answer comes
        EXPECT_EQ(calendar.GetCurrentDayNumber(), 1);
        if (day == 14) {
            // Two full weeks fill all three safes. Once they are taken, the score has to begin at
            // 0 again.
            EXPECT_EQ(calendar.TryCompleteCheckpoints().size(), 3);
            runtime.Step(2);
            EXPECT_EQ(calendar.GetSafes().Score, 0);
        }
        player.Steps(60);
        runtime.Step(600);
        ExpectPeace();
    }
}

TEST_F(LateNewsTest, TheOldAlbumPaysBeforeTheNextOneBegins)
{
    auto& cards = Get<GameCardsManager>();
    const Item pack = CardPackItemTemplate{.PackRootKey = "season_legendary"};
    const auto& sets = cards.Config().Cards.Sets;
    auto isFull = [&](const auto& set) { return cards.IsFull(set); };
    while (std::ranges::none_of(sets, isFull)) {
        Give(pack);
        // Also ends the loop if a pack brings nothing, as no set would ever be full then.
        ASSERT_FALSE(cards.OpenPack(pack).Cards.empty());
        player.Steps(4);
    }
    // Everything must be confirmed before the season changes, so that only the safe and the
    // rewards below meet the new one.
    ASSERT_TRUE(player.Until([this] { return !Get<RpcManager>().IsAhead(); }));
    int64_t stars = cards.GetState()->Safe.StarsCount;
    services.game.BeginSeason();
    player.Steps(1);
    EXPECT_FALSE(cards.OpenSafe("Small").empty());
    // Presses COLLECT whenever it can, because the old album stays until its rewards are taken.
    // Its empty cards show that the next one has begun.
    EXPECT_TRUE(player.Until(
        [&] {
            player.Press("COLLECT");
            return cards.GetState()->Cards.empty();
        },
        30));
    EXPECT_LT(cards.GetState()->Safe.StarsCount, stars);
    services.game.BeginSeason(); // of which he hears at the next start
    ExpectPeace();
}

TEST_F(LateNewsTest, PacksPayAtOnceThoughTheNewsOfTheirSeasonIsOld)
{
    // The restart is ordered before the season changes, so the new season arrives while the game
    // is starting.
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    services.game.BeginSeason();
    EXPECT_EQ(StatesUpTo("lobby"), anew);
    auto& cards = Get<GameCardsManager>();
    ASSERT_TRUE(player.Until([&] { return cards.HasBegun(); }));
    const Item pack = CardPackItemTemplate{.PackRootKey = "season_legendary"};
    auto isFull = [&](const auto& set) { return cards.IsFull(set); };
    while (std::ranges::none_of(cards.Config().Cards.Sets, isFull)) {
        Give(pack);
        ASSERT_FALSE(cards.OpenPack(pack).Cards.empty());
    }
    SkipCelebrations();
    EXPECT_FALSE(cards.GetState()->Complete.SetRewardClaimed.empty());
    ExpectPeace();
}

TEST_F(LateNewsTest, ANewSeasonWaitsForAWindowThatIsOpenAtARestart)
{
    Press("menu");
    services.game.BeginSeason();
    player.Steps(60);
    auto& windows = Get<WindowsManager>();
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    // Closes the window only when the restart is already ordered. The season that waited for it
    // must not disturb the way to the lobby.
    windows.CloseAll();
    EXPECT_EQ(StatesUpTo("lobby"), anew);
    player.Steps(200);
}

TEST_F(LateNewsTest, AThrowReplacesTheShieldThatAnAttackHasTakenBeforeIt)
{
    LeaveWindows();
    auto& shields = Get<GameShieldsManager>();
    // Throw stands in the loop's last part, so it follows the attack in the same round. It is the
    // very throw that was forecast.
    for (bool isAttacked = false; !isAttacked; Throw()) {
        // Only full shields show the difference. With a limit of 3 the attack leaves 2 and the
        // throw makes it 3 again, while a game that knows nothing of the attack stays at 3.
        isAttacked = shields.ShieldsCount() == shields.ShieldsLimit() && WillCollectShield();
        if (isAttacked)
            services.game.Attack();
    }
    // The news comes after the throw that has already made up for the loss, so it must not take
    // another shield.
    services.Push(Board::ShieldRemoveNotifyMessage());
    player.Steps(60);
    EXPECT_EQ(shields.ShieldsCount(), shields.ShieldsLimit());
    ExpectPeace();
    EXPECT_EQ(Get<GameShieldsManager>().ShieldsCount(), Get<GameShieldsManager>().ShieldsLimit());
}

TEST_F(LateNewsTest, YesterdaysChallengePaysOnceAtTheNextStart)
{
    auto& challenges = Get<GameChallengeTasksManager>();
    auto isDone = [&] {
        // The list may be empty, so that is asked before its first entry is read.
        auto joined = challenges.GetChallenges();
        return !joined.empty() && FindBy(joined[0].Tasks, &Profile::ChallengeTaskDto::Completed, true);
    };
    LeaveWindows();
    while (!isDone())
        Throw();
    App::InjectPause(true);
    // More than a day, so the date changes whatever the hour was.
    runtime.Step(25 * 3600);
    App::InjectPause(false);
    EXPECT_EQ(StatesUpTo("lobby"), anew);
    player.Steps(300);
    EXPECT_GT(Get<OwedItems>().CountOwed(MoneyItem()), 0) << "the window that tells of it pays";
    ExpectPeace();
}

TEST_F(LateNewsTest, NewsOfOneChallengeKeepsTheOthers)
{
    auto& challenges = Get<GameChallengeTasksManager>();
    ASSERT_TRUE(player.Until([&] { return !challenges.GetChallenges().empty(); }));
    Profile::ChallengeDto first = challenges.GetChallenges()[0], second = first;
    // Differs from the first only in its key, so the key alone must keep the two apart.
    second.EventKey = "another";
    // Each message names one challenge. A count of 2 shows that neither pushed the other out and
    // that the known one wasn't added twice.
    for (const auto& news : {second, first})
        services.Push(Profile::ChallengesUpdateNotifyMessage{.UpdatedChallenges = {news}});
    player.Steps(100);
    EXPECT_EQ(challenges.GetChallenges().Count(), 2);
}

TEST_F(LateNewsTest, ASeasonBeginsThoughItsAlbumCantBeFetchedAtOnce)
{
    constexpr const char* album = "Collection/cards/state";
    ExpectError("response code: 503");
    auto& cards = Get<GameCardsManager>();
    const Item pack = CardPackItemTemplate{.PackRootKey = "season_common"};
    // The album needs a card, or its being empty at the end would prove nothing.
    Give(pack);
    cards.OpenPack(pack);
    SkipCelebrations();
    ASSERT_TRUE(player.Until([this] { return !Get<RpcManager>().IsAhead(); }));
    services.game.Refuse(album, 503);
    services.game.BeginSeason();
    player.Steps(200);
    // While the fetch is refused the old cards have to stay. After it is allowed nobody presses
    // anything, so the game must ask again by itself.
    EXPECT_FALSE(cards.GetState()->Cards.empty());
    services.game.Allow(album);
    EXPECT_TRUE(player.Until([&] { return cards.GetState()->Cards.empty(); }, 60));
}
