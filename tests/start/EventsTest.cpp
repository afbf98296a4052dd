#include "game/board/GameStateManager.h"
#include "game/missions/GameMissionsProcessor.h"
#include "start/KilledGameTest.h"

using namespace Game;

namespace {

struct EventsTest : KilledGameTest {
    EventsTest() : KilledGameTest("{}") { player->Steps(300); }

    void Kill(double secondsAway = 0)
    {
        KilledGameTest::Kill(secondsAway);
        player->Steps(300);
    }

    // Throws the dice, and taps whatever comes between.
    void ThrowUntil(WindowId window)
    {
        auto& windows = GetRunning<WindowsManager>();
        for (int32_t i = 0; !windows.IsOpened(window); ++i) {
            ASSERT_LT(i, 1000);
            if (windows.TotalOpened() > 0)
                player->Tap({60 + i * 97 % 600, 100 + i * 173 % 1000});
            else if (GetRunning<GameStateManager>().Current() == GameState::Idle)
                player->Press("ROLL");
            player->Steps(20);
        }
    }

    void Press(const char* button)
    {
        EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
    }

    // As if he had played for a while.
    void DoTasks()
    {
        for (auto action : {GameActionType::DiceRoll, GameActionType::PassLap, GameActionType::CellBusiness})
            GetRunning<GameMissionsProcessor>().PROGRESS.Invoke(action, 60);
        player->Steps(60);
    }
};

}

TEST_F(EventsTest, TheFairPaysOnceThoughTheGameIsKilledBeforeTheRewardIsCollected)
{
    for (int32_t prize : {2, 0}) { // dice, and then money
        ThrowUntil(WindowId::RewardCheckpointsEventWindow);
        int64_t money = Money(), dices = Dices();
        for (int32_t i = 0; i < 2; ++i) {
            Kill();
            EXPECT_EQ(Dices(), dices + prize);
            EXPECT_EQ(Money(), money + (prize ? 0 : 4'000));
        }
    }
}

TEST_F(EventsTest, EachDaysSafePaysOnceThoughTheGameIsKilledAfterEveryClaim)
{
    for (int32_t day = 1; day <= 3; ++day) {
        DoTasks();
        Press("3/3");
        player->Steps(30); // the tasks are paid
        Kill();
        EXPECT_EQ(Money(), 10'000 + day * 16'000);
        Press("3/3");
        Press("pick"); // dice
        EXPECT_TRUE(player->Until([&] { return Dices() > 0 && player->Press("COLLECT"); }));
        Kill();
        EXPECT_EQ(Dices(), 50 + day * 12);
        EXPECT_EQ(Money(), 10'000 + day * 16'000);
        Kill(24 * 3600);
    }
}
