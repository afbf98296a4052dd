/*
 * Drives a long list that builds rows just for the part in view, and checks where they stand.
 * Whatever moves or rebuilds the list makes it raise ROW_NEEDED with an index; the handler answers
 * with Take, then names the row and sets its height. PlaceOf finds a row again by that name, and
 * ExpectWhole checks that the window is filled without gaps. The window is 600 units high, so a
 * handful of rows is enough.
 */
#include "engine/ui/InfiniteScroll.h"

#include "engine/platform/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiTest.h"

using namespace Engine;

namespace {

// Rows are 60, 90 or 120 high; every tenth is a heading, which is another kind.
class InfiniteScrollTest : public UiTest {
protected:
    void SetUp() override
    {
        list = Add<Image>("list", {0, 0}, {400, 600})->Object()->Add<InfiniteScroll>();
        list->content = Add<LayoutRect>("content", {0, 0}, {400, 0}, list->Object());
        list->spacing = 10;
        // Both kinds are patterns for Take. They sleep, so that they aren't seen themselves.
        for (Ref<Image>* kind : {&row, &heading}) {
            *kind = Add<Image>("kind", {0, 0}, {400, 100}, list->Object());
            (*kind)->Object()->Sleep();
        }
        list->ROW_NEEDED.Add(canvas, [this](int32_t index) {
            // Counts how often a row is asked for, which shows whether the list does too much or,
            // during a touch, anything at all.
            ++filled;
            Ref<Image> taken = list->Take(index % 10 == 0 ? heading : row);
            taken->Object()->SetName(std::to_string(index));
            RectOf(*taken)->SetSize(Axis::Y, SizeOf(index));
        });
    }

    // An endless list has negative indexes, whose remainder is negative as well: -1 gives 60 + 30
    // * 1 = 90, and without abs it would be 30.
    virtual float SizeOf(int32_t index) { return 60.f + 30 * std::abs(index % 3); }

    // Where the row begins, from the upper edge of the list; nothing if it can't be seen.
    std::optional<float> PlaceOf(int32_t index)
    {
        for (SceneObject* child : list->content->Object()->Children()) {
            // Corner 1 is the upper left one. The list's own space has its zero in the middle and
            // its upper edge at 300, so a corner at 240 gives 60.
            if (child->IsActive() && child->Name() == std::to_string(index))
                return 300 - RectOf(*list)->ToLocal(RectOf(*child)->WorldCorners()[1]).y;
        }
        return {};
    }

    // The visible rows have no gaps and no overlaps, and each is there once.
    void ExpectWhole()
    {
        std::vector<int32_t> indexes = list->VisibleIndexes();
        // A failed ASSERT leaves only this method. The test that called it goes on.
        ASSERT_FALSE(indexes.empty());
        for (size_t i = 1; i < indexes.size(); ++i) {
            ASSERT_EQ(indexes[i], indexes[i - 1] + 1);
            EXPECT_NEAR(*PlaceOf(indexes[i]), *PlaceOf(indexes[i - 1]) + SizeOf(indexes[i - 1]) + 10, 0.1f);
        }
        auto active = [](SceneObject* child) { return child->IsActive(); };
        // Finds rows that were left active although the list no longer counts them as visible.
        EXPECT_EQ(std::ranges::count_if(list->content->Object()->Children(), active), indexes.size());
        // The gap of 10 between two rows may lie at the edge of the window, so the first row may
        // begin that much below it. The same holds for the end of the last row.
        EXPECT_LE(*PlaceOf(indexes.front()), 10.1f);
        EXPECT_GE(*PlaceOf(indexes.back()) + SizeOf(indexes.back()), 589.9f);
    }

    // Takes a height in units above the middle of the list and gives pixels: 300 becomes 640 + 200
    // = 840.
    static Vec2 ScreenPoint(float height) { return Vec2(360, 640 + height * (720 / 1080.f)); }

    Ref<InfiniteScroll> list;
    Ref<Image> row, heading;
    int32_t filled = 0;
};

}

TEST_F(InfiniteScrollTest, ALongListIsDraggedThrownAndWheeled)
{
    list->RebuildContent(100'000);
    ExpectWhole();
    EXPECT_NEAR(*PlaceOf(0), 0, 0.1f);
    // The first six rows with their gaps take up 2 * (60 + 90 + 120 + 30) = 600 units, so the
    // other rows must not be built.
    EXPECT_LT(filled, 10);

    float place = *PlaceOf(3);
    driver.Drag(ScreenPoint(-100), ScreenPoint(200), 20);
    // The first few pixels of a drag don't move the list.
    EXPECT_NEAR(PlaceOf(3).value_or(0), place - 300, 60);
    ExpectWhole();

    for (int i = 0; i < 100; ++i) {
        PointerEvent wheel{.wheel = -20}; // moves by several heights of the list at once
        list->OnWheel(wheel);
        driver.Steps();
        ExpectWhole();
    }
    EXPECT_GT(list->VisibleIndexes().front(), 150);
    // Rows that leave the window may not pile up, however far the list has moved.
    EXPECT_LT(list->content->Object()->ChildCount(), 15);

    list->StopMovement();
    int32_t first = list->VisibleIndexes().front();
    PointerEvent wheel{.wheel = -3};
    list->OnWheel(wheel);
    // No step lies between, so OnWheel itself has to bring the new rows.
    ExpectWhole();
    EXPECT_GT(list->VisibleIndexes().front(), first);
}

TEST_F(InfiniteScrollTest, ARefreshKeepsThePlace)
{
    list->RebuildContent(1000);
    list->GoToListItem(500);
    // Half a turn leaves the list between two rows, so keeping just the index wouldn't be enough
    // to keep the place.
    PointerEvent wheel{.wheel = -0.5f};
    list->OnWheel(wheel);
    int32_t index = list->VisibleIndexes()[2];
    float place = *PlaceOf(index);
    list->RefreshContent(900);
    EXPECT_NEAR(PlaceOf(index).value_or(0), place, 0.1f);

    list->RefreshContent(200); // the list now ends above the place that was shown
    EXPECT_NEAR(PlaceOf(199).value_or(0) + SizeOf(199), 600, 0.1f);
    list->RefreshContent(2);
    // Two rows take up 60 + 10 + 90 = 160 units. They don't fill the window and begin at its upper
    // edge.
    EXPECT_NEAR(*PlaceOf(0), 0, 0.1f);
    list->RefreshContent(0);
    EXPECT_TRUE(list->VisibleIndexes().empty());
    EXPECT_FALSE(PlaceOf(0));
}

// Otherwise a late answer for one friend would be written into the row of another.
TEST_F(InfiniteScrollTest, ARefreshTakesNoButtonFromAFinger)
{
    int32_t clicked = 0;
    row->Object()->Add<Button>();
    // Runs after the handler of the fixture, so the last child is the row just taken. A heading
    // has no button and is passed over.
    list->ROW_NEEDED.Add(row, [&](int32_t index) {
        if (auto button = list->content->Object()->Children().back()->Get<Button>())
            button->CLICKED.Add(canvas, [&clicked, index] { clicked = index; });
    });
    list->RebuildContent(20);
    // Row 2 begins at 60 + 10 + 90 + 10 = 170, and the finger comes down 20 units below that.
    Input::InjectTouch(0, TouchPhase::Began, ScreenPoint(300 - *PlaceOf(2) - 20));
    driver.Steps();
    filled = 0;
    list->RefreshContent(3); // the list has other rows now
    driver.Steps(3);
    // While the finger is down the refresh waits, and no row is filled anew under it.
    EXPECT_EQ(filled, 0);
    Input::InjectTouch(0, TouchPhase::Ended, ScreenPoint(300 - *PlaceOf(2) - 20));
    driver.Steps(2);
    EXPECT_EQ(clicked, 2);
    // With the finger gone, the refresh is made up for and the list has its 3 rows.
    EXPECT_EQ(list->VisibleIndexes().size(), 3);
}

TEST_F(InfiniteScrollTest, ARowNeverShowsAnotherOne)
{
    list->RebuildContent(1000);
    Ref<SceneObject> first = list->content->Object()->ChildAt(0);
    list->RefreshContent();
    // The reference becomes empty when its object is destroyed. So the row was not used again, and
    // nothing still holding on to it can write into a new one.
    EXPECT_FALSE(first);
    first = list->content->Object()->ChildAt(0);
    list->GoToListItem(500);
    EXPECT_FALSE(first);
}

TEST_F(InfiniteScrollTest, ARowMayChangeTheListItStandsIn)
{
    list->ROW_NEEDED.Add(canvas, [this](int32_t) {
        for (SceneObject* child : list->content->Object()->Children()) {
            Ref<Button> button = child->GetOrAdd<Button>();
            // This runs for each new row and goes over all children. Without clearing, the older
            // rows would collect several handlers.
            button->CLICKED.Clear();
            button->CLICKED.Add(list, [this] { list->RebuildContent(3); });
        }
    });
    list->RebuildContent(1000);
    // This is 30 units below the upper edge, inside row 0. Its click rebuilds the list and so
    // removes the very row whose button is still calling.
    driver.Tap(ScreenPoint(270));
    driver.Steps();
    EXPECT_EQ(list->VisibleIndexes().size(), 3u);
}

TEST_F(InfiniteScrollTest, EveryRowCanBeReached)
{
    list->RebuildContent(100'000);
    // Short ways and long ones in both directions, with the first and the last row among them.
    for (int32_t index : {0, 3, 99'999, 50'000, 50'020, 1}) {
        Task<> reached = list->ScrollToListItem(index);
        driver.Steps(200);
        EXPECT_TRUE(reached.IsDone());
        ExpectWhole();
        ASSERT_TRUE(PlaceOf(index));
        // The last row can't stand at the upper edge, because the list ends below it.
        if (index < 99'999)
            EXPECT_NEAR(*PlaceOf(index), 0, 0.1f);
    }
    list->GoToListItem(70'000, ListAnchor::Middle);
    // 70,000 leaves a remainder of 1, so the row is 90 high and begins at 300 - 45 = 255. At the
    // end of the window it begins at 510.
    EXPECT_NEAR(*PlaceOf(70'000), 300 - SizeOf(70'000) / 2, 0.1f);
    list->GoToListItem(70'000, ListAnchor::End);
    EXPECT_NEAR(*PlaceOf(70'000), 600 - SizeOf(70'000), 0.1f);
    // Thrown by the call itself, not through the task. Valid indexes go from 0 to the count less
    // one.
    EXPECT_THROW(list->ScrollToListItem(100'000), std::out_of_range);
    EXPECT_THROW(list->GoToListItem(-1), std::out_of_range);

    list->ScrollToListItem(0);
    driver.Drag(ScreenPoint(0), ScreenPoint(50)); // the player takes over
    driver.Steps(100);
    // Had the motion gone on after the drag, 100 more steps would have brought row 0 back to the
    // top.
    EXPECT_GT(list->VisibleIndexes().front(), 0);
}

TEST_F(InfiniteScrollTest, AMotionMayBeSlowAndEndBesideItsRow)
{
    list->RebuildContent(100);
    Task<> reached = list->ScrollToListItem(3, ListAnchor::Beginning, -50, 1);
    driver.Steps(20);
    EXPECT_FALSE(reached.IsDone());
    EXPECT_TRUE(driver.Until([&] { return reached.IsDone(); }));
    // An offset of -50 stops the list early, so the row stands 50 units below the upper edge.
    EXPECT_NEAR(*PlaceOf(3), 50, 0.1f);
}

TEST_F(InfiniteScrollTest, FindsBackToASavedPlace)
{
    list->RebuildContent(1000);
    list->UpdatePosition(); // there is none yet
    list->GoToListItem(500);
    list->SaveScrollPosition();
    // In the first round the saved place is found again. Then the history is cleared, and the
    // second round stays at the beginning, where row 500 isn't visible.
    for (bool isSaved : {true, false}) {
        list->RebuildContent(1000);
        list->UpdatePosition();
        EXPECT_EQ(PlaceOf(500).has_value(), isSaved);
        list->ClearPositionHistory();
    }
}

TEST_F(InfiniteScrollTest, TheBarLeadsAnywhere)
{
    list->SetEnabled(false);
    list->verticalBar = Add<Image>("bar", {250, 0}, {40, 600})->Object()->Add<Scrollbar>();
    list->verticalBar->SetDirection(SliderDirection::BottomToTop);
    list->SetEnabled(true);
    list->RebuildContent(100'000);
    driver.Steps();
    // The bar runs from bottom to top, so 1 is the beginning of the list and 0 its end.
    EXPECT_EQ(list->verticalBar->Value(), 1);
    list->verticalBar->SetValue(0.5f);
    ExpectWhole();
    // The heights of rows that were not yet needed aren't known, so the middle of the bar can only
    // be about the middle of the list.
    EXPECT_NEAR(list->VisibleIndexes().front(), 50'000, 5'000);
    list->verticalBar->SetValue(0);
    driver.Steps(60);
    ExpectWhole();
    EXPECT_EQ(list->VisibleIndexes().back(), 99'999);

    list->RebuildContent(3);
    driver.Steps();
    // Three rows take up 290 of 600 units. There is nothing to scroll and the bar goes away.
    EXPECT_FALSE(list->verticalBar->Object()->IsActive());
}

TEST_F(InfiniteScrollTest, AnEndlessListGoesBothWays)
{
    list->isEndless = true;
    list->RebuildContent(5);
    PointerEvent wheel{.wheel = 20};
    list->OnWheel(wheel);
    ExpectWhole();
    // Indexes go on below zero and beyond the count instead of starting over, so ExpectWhole still
    // finds them in sequence with only 5 rows.
    EXPECT_LT(list->VisibleIndexes().front(), -10);
    wheel.wheel = -40;
    list->OnWheel(wheel);
    ExpectWhole();
    EXPECT_GT(list->VisibleIndexes().front(), 10);
}

TEST_F(InfiniteScrollTest, AHandlerMayBringMoreRows)
{
    list->ROW_NEEDED.Add(canvas, [this](int32_t index) {
        // Called while the list is still asking for rows, and again when the refreshed list asks
        // for row 2. This must come to an end.
        if (index == 2)
            list->RefreshContent(50);
    });
    list->RebuildContent(3);
    driver.Steps();
    // The 290 units of three rows would not fill the window, so this holds only if the 50 rows
    // were taken over.
    ExpectWhole();
}

class FlatRowsTest : public InfiniteScrollTest {
    float SizeOf(int32_t) override { return 0; }
};

TEST_F(FlatRowsTest, RowsWithoutASizeFillTheWindowAtSomeTime)
{
    list->isEndless = true;
    list->spacing = 0;
    list->RebuildContent(100'000);
    // Rows without height or gaps would never fill the 600 units, and an endless list has no last
    // row to stop at. The list must give up after about one row per unit.
    EXPECT_LE(filled, 610);
}

TEST_F(InfiniteScrollTest, AListMayBeginAtTheBottom)
{
    list->isReversed = true;
    list->RebuildContent(1000);
    // A reversed list grows upwards: row 0 ends at the lower edge, and so does a row that is gone
    // to.
    EXPECT_NEAR(*PlaceOf(0) + SizeOf(0), 600, 0.1f);
    list->GoToListItem(500);
    EXPECT_NEAR(*PlaceOf(500) + SizeOf(500), 600, 0.1f);
    list->RefreshContent(2);
    // Even two rows that don't fill the window stay at the bottom.
    EXPECT_NEAR(*PlaceOf(0) + SizeOf(0), 600, 0.1f);
}
