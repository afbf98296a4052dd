/*
 * Lives through eight days, killing the game after each claim, and compares the sums at the end: a
 * prize lost or paid twice changes them. Each day takes the calendar's gift, then completes and
 * claims three tasks, and ends with a kill that lasts until the next day.
 */
#include "features/missions/GameMissionsManager.h"
#include "game/board/GameMissionsProcessor.h"
#include "start/KilledGame.h"

using namespace Game;

namespace {

constexpr const char* queue =
    R"({"Groups": [{"Triggers": [{"Trigger": "Login"}], "Windows": [{"Window": "CalendarWindow"}]}]})";

struct EightDaysTest : KilledGame {
    EightDaysTest() : KilledGame({.queue = queue}) {}

    // As if he had played for a while.
    void DoTasks()
    {
        auto& missions = GetRunning<GameMissionsManager>();
        // Counts the whole target at once, so each daily task is complete after one call.
        for (const auto& task : missions.GetState()->DailyMissions)
            GetRunning<GameMissionsProcessor>().Count(task.ActionType, int32_t(task.TargetAmount));
    }

    void Press(const char* button)
    {
        EXPECT_TRUE(player->Until([&] { return player->Press(button); }, 3)) << button;
    }

    int64_t Packs()
    {
        int64_t count = 0;
        for (const auto& item : GetRunning<InventoryManager>().GetItems())
            count += item->Template.Is<CardPackItemTemplate>();
        return count;
    }
};

}

TEST_F(EightDaysTest, EachPaysOnceThoughTheGameIsKilledAfterEveryClaim)
{
    constexpr int32_t days = 8;
    for (int32_t day = 0; day < days; ++day) {
        Press("COLLECT");
        Kill();
        DoTasks();
        for (int32_t task = 0; task < 3; ++task) {
            Press("TASKS");
            Press("COLLECT");
            Kill();
        }
        Kill(24 * 3600);
    }
    // The parts make 38'000 + 176'000 + 20'000 = 234'000. A single task claimed twice would
    // already break this.
    EXPECT_EQ(Money(), 10'000 + 26'000 + 2'000 + days * 22'000 + 2 * 10'000); // gifts, safe, tasks, weeks
    EXPECT_EQ(Dices(), 50 + 95 + 30 + 100);
    EXPECT_EQ(Packs(), 2 + 1 + days + 3);
}
