/*
 * Checks the daily calendar, both through its manager and through its page: a day's gift can be
 * taken once, a missed day starts the run again, and the safe pays for collected points. The
 * fixture lets whole days pass and reads the badge that tells the player something is waiting.
 */
#include "features/FeatureFixture.h"
#include "features/calendar/CalendarWindow.h"
#include "features/calendar/GameCalendarManager.h"
#include "game/lobby/GameBubbleNotificationManager.h"

using namespace Game;
using testing::Contains;

namespace {

struct GameCalendarTest : FeatureFixture {
    void Sleep(int32_t days)
    {
        // The days go by in a single step, and the two seconds after it give the game time to
        // react.
        runtime.Step(float(days) * 24 * 3600);
        Seconds(2);
    }
    int32_t Badge()
    {
        return Get<GameBubbleNotificationManager>().GetNotificationState(BubbleNotificationType::Calendar);
    }

    GameCalendarManager& calendar = Get<GameCalendarManager>();
    WindowsManager& windows = Get<WindowsManager>();
};

}

TEST_F(GameCalendarTest, AMissedDayBeginsTheRunAnewAndKeepsThePoints)
{
    int32_t newDays = 0;
    calendar.ON_NEW_DAY.Add(&context, [&] { ++newDays; });
    EXPECT_EQ(Badge(), 1);
    EXPECT_FALSE(calendar.TryCompleteDaily().empty());
    EXPECT_TRUE(calendar.TryCompleteDaily().empty());
    EXPECT_EQ(Badge(), 1); // for the safe, which can be opened
    EXPECT_EQ(calendar.TryCompleteCheckpoints().size(), 1u);
    EXPECT_EQ(Badge(), 0);

    Sleep(1);
    EXPECT_EQ(newDays, 1);
    EXPECT_EQ(Badge(), 1);
    // The first day was taken, so after one night the second is the current one.
    EXPECT_EQ(calendar.GetDays()[1].State, CalendarDay::Current);
    Sleep(1);
    EXPECT_EQ(newDays, 2);
    // The second day was not taken, so the run is back at the first. The 10 points from that first
    // day remain.
    EXPECT_EQ(calendar.GetDays()[0].State, CalendarDay::Current);
    EXPECT_EQ(calendar.GetSafes().Score, 10);
}

TEST_F(GameCalendarTest, ThePageClosesOnlyWhenTheGiftIsTaken)
{
    windows.Open(CalendarWindowData{});
    Seconds(1);
    // Neither escape nor a tap may close the page while today's gift is untaken. Further down,
    // with the gift taken, the same escape closes it.
    windows.SendEscapeClick();
    player.Tap({360, 1270});
    EXPECT_TRUE(windows.IsOpened(CalendarWindowData::Id()));
    ASSERT_TRUE(player.Press("Today"));
    Seconds(4);
    ASSERT_TRUE(player.Press("COLLECT")); // what was in the safe
    Seconds(2);
    EXPECT_EQ(windows.TotalOpened(), 0);

    windows.Open(CalendarWindowData{});
    Seconds(1);
    EXPECT_THAT(player.VisibleTexts(), Contains("Next gift: 11h 59m"));
    windows.SendEscapeClick();
    EXPECT_EQ(windows.TotalOpened(), 0);
}

TEST_F(GameCalendarTest, ASafeThatWasLeftOpenPaysWhenThePageIsSeen)
{
    // This takes the day's gift but leaves the safe, which the page then offers to collect.
    calendar.TryCompleteDaily();
    windows.Open(CalendarWindowData{});
    Seconds(1);
    ASSERT_TRUE(player.Press("COLLECT"));
    Seconds(3);
    EXPECT_EQ(Get<InventoryManager>().GetItemAmount(MoneyItem()), 12'000);
}
