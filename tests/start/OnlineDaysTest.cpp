/*
 * Plays eight days in a row and checks that the game and the services reckon alike. Each day takes
 * the calendar's prize, fulfils three daily missions and collects for them, then notes money and
 * dice, lets a day pass in a pause and compares after the new start. The amounts noted before the
 * pause are the game's own, those after it come out of a fresh start, so a payment known to one
 * side alone shows as a difference.
 */
#include "features/missions/GameMissionsManager.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/items/InventoryManager.h"
#include "game/items/OwedItems.h"
#include "start/OnlineGameTest.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

using namespace Game;

namespace {

struct OnlineDaysTest : OnlineGameTest {
    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }
    int64_t Dices() { return Get<GameDiceProgressManager>().Amount(); }

    // Opens and takes whatever comes meanwhile in windows of its own.
    void CollectUntil(const std::function<bool()>& condition)
    {
        // Taps alternate between two heights, the first at 140, the second at 640, then 140 again,
        // so that windows with their buttons in different places are dealt with. The calendar and
        // the daily quests are left alone, as the test presses their buttons itself.
        int32_t taps = 0;
        ASSERT_TRUE(hurried.Until(
            [&] {
                auto& windows = Get<WindowsManager>();
                WindowId top = windows.CurrentWindowId();
                if (top != WindowId::CalendarWindow && top != WindowId::DailyQuestsWindow)
                    hurried.Tap({360, ++taps % 2 ? 140 : 640});
                return condition();
            },
            60));
    }
};

}

TEST_F(OnlineDaysTest, TheServicesPayTheSame)
{
    // Has to be set before StartGame(), so that the login of each new day opens the calendar.
    services.configs.WindowQueue =
        R"({"Groups": [{"Triggers": [{"Trigger": "Login"}], "Windows": [{"Window": "CalendarWindow"}]}]})";
    StartGame();
    EXPECT_EQ(StatesUpTo("lobby"), wholeWay);
    constexpr int32_t days = 8;
    for (int32_t day = 0; day < days; ++day) {
        Press("COLLECT");
        // Waits until even the calendar is gone, because the next button belongs to the lobby.
        CollectUntil([&] { return Get<WindowsManager>().TotalOpened() == 0; });

        auto& missions = Get<GameMissionsManager>();
        // Begins at 0 each day, so that the waiting below can count the day's payments.
        int32_t paid = 0;
        missions.TASK_PAID.Add(&missions, [&] { ++paid; });
        Press("TASKS");
        for (int32_t task = 0; task < 3; ++task) {
            const auto& state = missions.GetState()->DailyMissions[task];
            // Reports the whole target at once instead of playing for it: a mission that wants 20
            // of something gets all 20 in this one call.
            Get<GameMissionsProcessor>().Count(state.ActionType, int32_t(state.TargetAmount));
            player.Steps(4);
            Press("COLLECT");
            // The next mission begins only when this one is paid: after the third, for example,
            // paid has to be 3.
            CollectUntil([&] { return paid == task + 1; });
        }

        // What is owed but not yet paid would be missing from the amounts noted below and would
        // look like a difference tomorrow.
        Get<OwedItems>().PayAll();
        App::InjectPause(true);
        int64_t money = Money(), dices = Dices();
        // 24 * 3600 is 86,400, a day in seconds, and brings the next calendar prize and new
        // missions.
        runtime.Step(24 * 3600);
        App::InjectPause(false);
        EXPECT_EQ(StatesUpTo("lobby"), anew);
        player.Steps(60); // the board comes
        EXPECT_EQ(Money(), money);
        EXPECT_EQ(Dices(), dices);
    }
    EXPECT_GE(Money(), 226'000); // and what came with the cards
}
