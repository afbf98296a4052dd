/*
 * Keeps rows only for the window and estimates the places of the rest. Show puts away all rows and
 * starts again from one; Fill, run after each SetContentPosition, drops rows that left and adds
 * neighbours until the window is full. Add raises ROW_NEEDED, whose handler calls Take, and picks
 * the new row up from _taken. Places run along the list from the content's origin, and Direction
 * turns them into screen coordinates. A handler that asks for new rows meanwhile only leaves a
 * place in _due, for OnLateUpdate.
 */
#include "engine/ui/InfiniteScroll.h"

#include "base/Console.h"

namespace Engine {

// --- What to show

void InfiniteScroll::RebuildContent(int32_t count)
{
    _count = count;
    _measured = 0;
    _measuredCount = 0;
    StopMovement();
    Show({0, Margin(ListAnchor::Beginning)});
}

void InfiniteScroll::RefreshContent(int32_t count)
{
    _count = count;
    if (IsTouched())
        _due = PresentPlace();
    else
        Show(PresentPlace());
}

// A row that is shown anew loses the finger on its button, and with it the tap.
bool InfiniteScroll::IsTouched() const
{
    return std::ranges::any_of(_rows, [](const Row& row) {
        return row.rect &&
               std::ranges::any_of(row.rect->Object()->FindAllBelow<Widget>(), &Widget::IsPressed);
    });
}

void InfiniteScroll::GoToListItem(int32_t index, ListAnchor anchor)
{
    ExpectRow(index);
    StopMovement();
    // Shown first, the row has its real size when WayTo reads it; else that could be only the
    // mean.
    Show({index, 0});
    ScrollBy(WayTo(index, anchor));
    StayInside();
}

void InfiniteScroll::UpdatePosition()
{
    if (!_saved)
        return;
    StopMovement();
    Show(*_saved);
}

Task<> InfiniteScroll::ScrollToListItem(int32_t index, ListAnchor anchor, float offset, float speed)
{
    ExpectRow(index);
    StopMovement();
    Task<> reached = _goal.emplace(Goal{index, anchor, offset, speed}).reached.GetTask();

    // The player sees only the last part of a long way.
    float way = WayToGoal(), most = WindowSize();
    // With a window of 600, a way of 5000 and no offset, the row is put 600 beyond the window's
    // beginning, and only that stretch is rolled.
    if (std::abs(way) > 3 * most)
        Show({index, way > 0 ? most : -most});
    return reached;
}

void InfiniteScroll::ExpectRow(int32_t index) const
{
    if (index < 0 && !isEndless)
        throw std::out_of_range(fmt::format(
            "[ListScrollRect] ScrollToListItem: itemIndex ({}) must be greater than of equal to 0.", index));
    if (!HasRow(index))
        throw std::out_of_range(fmt::format(
            "[ListScrollRect] ScrollToListItem: itemIndex ({}) must be less than the item count ({}).", index,
            _count));
}

std::vector<int32_t> InfiniteScroll::VisibleIndexes() const
{
    std::vector<int32_t> indexes;
    std::ranges::transform(_rows, std::back_inserter(indexes), &Row::index);
    return indexes;
}

// --- Where things are

bool InfiniteScroll::HasRow(int32_t index) const
{
    // An endless list needs a count above 0 too, but then takes any index.
    return _count > 0 && (isEndless || (index >= 0 && index < _count));
}

float InfiniteScroll::Margin(ListAnchor end) const
{
    // High is the larger coordinate, so top or right. A vertical list that isn't reversed runs
    // down, with Direction -1, and begins at padding.top.
    bool isHigh = (Direction() < 0) == (end == ListAnchor::Beginning);
    return vertical ? (isHigh ? padding.top : padding.bottom) : (isHigh ? padding.right : padding.left);
}

InfiniteScroll::Row InfiniteScroll::Find(int32_t index) const
{
    // Needs at least one row. If row 9 is the last and begins at 1000, with a mean step of 120 and
    // spacing 24, row 12 is taken to begin at 1360 with size 96.
    const Row& first = _rows.front();
    if (index >= first.index && index <= _rows.back().index)
        return _rows[index - first.index];
    const Row& nearest = index < first.index ? first : _rows.back();
    float steps = static_cast<float>(index) - static_cast<float>(nearest.index);
    return {.index = index, .begin = nearest.begin + steps * MeanStep(), .size = MeanStep() - spacing};
}

float InfiniteScroll::WayTo(int32_t index, ListAnchor anchor) const
{
    if (_rows.empty())
        return 0;
    Row row = Find(index);
    // The anchors give 0, 0.5 and 1. In a window of 600 a row of 100 in the middle leaves 250
    // before it.
    float share = static_cast<float>(anchor) / 2;
    return row.begin - WindowBegin() - share * (WindowSize() - row.size);
}

// The first row that begins in the window.
InfiniteScroll::Place InfiniteScroll::PresentPlace() const
{
    for (const Row& row : _rows) {
        // The tolerance keeps a row that rounding put just before the edge. The last row counts
        // even if it began earlier, as one larger than the window may.
        if (row.begin >= WindowBegin() - noise || &row == &_rows.back())
            return {row.index, row.begin - WindowBegin()};
    }
    return {0, Margin(ListAnchor::Beginning)};
}

ScrollView::Ends InfiniteScroll::SeenEnds() const
{
    Ends ends = ScrollView::SeenEnds();
    if (_rows.empty())
        return ends;
    constexpr float farAway = 1e7f;
    float begin = isEndless ? -farAway : Find(0).begin - Margin(ListAnchor::Beginning);
    float end = isEndless ? farAway : Find(_count - 1).End() + Margin(ListAnchor::End);
    // With 400 of rows and margins in a window of 600, the end counts as 600 behind the beginning.
    end = std::max(end, begin + WindowSize());

    int axis = Along();
    float origin = ends.min[axis];
    std::tie(ends.min[axis], ends.max[axis]) =
        std::minmax({origin + Direction() * begin, origin + Direction() * end});
    return ends;
}

// --- Rows come and go

void InfiniteScroll::Show(Place place)
{
    _due = place;
    if (_isFilling) // a handler has new rows
        return;
    _due.reset();
    _shownSize = RectOf(*this)->Size();

    if (Ref<LayoutGroup> group = content->Object()->Get<LayoutGroup>())
        group->SetEnabled(false);
    HangAtBegin(*content);
    content->SetSize(LongAxis(), 0); // only a line, from which the rows hang

    while (!_rows.empty())
        PutAway(0);
    if (!isEndless)
        place.index = std::clamp(place.index, 0, std::max(0, _count - 1));
    _isFilling = true;
    Add(place.index, WindowBegin() + place.begin);
    _isFilling = false;
    Fill();
    if (!IsDragged())
        StayInside();
}

void InfiniteScroll::SetContentPosition(const Vec2& anchoredPosition)
{
    ScrollView::SetContentPosition(anchoredPosition);
    Fill();
}

void InfiniteScroll::Fill()
{
    if (_isFilling)
        return;
    _isFilling = true;
    float begin = WindowBegin(), end = begin + WindowSize();
    if (!_rows.empty() && (_rows.front().begin > end || _rows.back().End() < begin))
        Jump();
    while (_rows.size() > 1 && _rows.front().End() < begin)
        PutAway(0);
    while (_rows.size() > 1 && _rows.back().begin > end)
        PutAway(_rows.size() - 1);

    // With spacing 24, a front row at 130 and the window beginning at 100, a row that ends at 106
    // still shows and is added. Neither loop adds a row that the two above would drop again.
    auto isOpenBefore = [&] { return !_rows.empty() && _rows.front().begin - spacing > begin; };
    while (isOpenBefore() && Add(_rows.front().index - 1, _rows.front().begin - spacing, true)) {
    }
    auto isOpenAfter = [&] { return !_rows.empty() && _rows.back().End() + spacing < end; };
    while (isOpenAfter() && Add(_rows.back().index + 1, _rows.back().End() + spacing)) {
    }

    _isFilling = false;

    // Far from the origin single precision would let the rows tremble.
    constexpr float farAway = 10'000;
    if (std::abs(begin) < farAway)
        return;
    // Content and rows must shift together: with the window at 12,000 a row at 12,100 is put at
    // 100, and so keeps its distance to the window.
    MoveOrigin(-content->AnchoredPosition() * (vertical ? Vec2(0, 1) : Vec2(1, 0)));
    for (Row& row : _rows) {
        row.begin -= begin;
        Put(row);
    }
}

// Goes on at the row that should be there by now. Nobody sees those between.
void InfiniteScroll::Jump()
{
    const Row& known = _rows.front();
    // From row 0 at 0 with a mean step of 120, a window at 6050 leads to row 50. Find must run
    // before the rows go, as it counts from them.
    double index = known.index + std::floor((WindowBegin() - known.begin) / MeanStep());
    if (!isEndless)
        index = std::clamp<double>(index, 0, _count - 1);
    Row next = Find(static_cast<int32_t>(index));
    while (!_rows.empty())
        PutAway(0);
    Add(next.index, next.begin);
}

bool InfiniteScroll::Add(int32_t index, float edge, bool isBefore)
{
    if (!HasRow(index))
        return false;
    _taken = {};
    ROW_NEEDED.Invoke(index);
    Row row = std::exchange(_taken, {});
    if (!row.rect) {
        if (ROW_NEEDED.Count() > 0) // while a window closes, nobody listens any more
            Console::Error(fmt::format("GetListItem returned a null object for item at index {}", index));
        return false;
    }
    RebuildNow(row.rect);
    row.index = index;
    row.size = SizeOf(row);
    // Before the others, edge is where the row ends: edge 106 and size 80 give begin 26.
    row.begin = isBefore ? edge - row.size : edge;
    _measured += row.size;
    ++_measuredCount;
    Put(row);
    _rows.insert(isBefore ? _rows.begin() : _rows.end(), row);
    return true;
}

// Rows that come into view at an end may be larger or smaller than the mean.
void InfiniteScroll::StayInside()
{
    for (int32_t times = 0; times < 3; ++times)
        MoveBy(MissingWay());
}

void InfiniteScroll::HangAtBegin(LayoutRect& rect) const
{
    Vec2 min = rect.AnchorMin(), max = rect.AnchorMax(), pivot = rect.Pivot();
    // Both anchors and the pivot lie at the list's beginning, 1 being top or right, so Put can set
    // a signed distance from there.
    min[Along()] = max[Along()] = pivot[Along()] = Direction() < 0 ? 1 : 0;
    rect.SetAnchors(min, max);
    rect.SetPivot(pivot);
}

void InfiniteScroll::Put(const Row& row) const
{
    row.rect->SetAnchoredPosition(LongAxis(), Direction() * row.begin);
}

float InfiniteScroll::SizeOf(const Row& row) const
{
    return std::max(row.rect->Size()[Along()], 1 - spacing); // the window must be full at some time
}

// A row that grows pushes those behind it away.
void InfiniteScroll::FollowSizes()
{
    bool hasChanged = false;
    for (size_t i = 0; i < _rows.size(); ++i) {
        Row& row = _rows[i];
        if (!row.rect)
            continue;
        // The first row keeps its place. If one grows from 80 to 120, those after it move 40
        // towards the end.
        if (hasChanged) {
            row.begin = _rows[i - 1].End() + spacing;
            Put(row);
        }
        float size = SizeOf(row);
        hasChanged |= std::exchange(row.size, size) != size;
    }
    if (!hasChanged)
        return;
    Fill();
    if (!IsDragged())
        StayInside();
}

void InfiniteScroll::PutAway(size_t row)
{
    if (Ref<LayoutRect> rect = _rows[row].rect)
        DestroyNow(rect->Object());
    _rows.erase(_rows.begin() + row);
}

Ref<SceneObject> InfiniteScroll::TakeRow(const Ref<SceneObject>& rowTemplate)
{
    Ref<SceneObject> row = Clone(rowTemplate, content->Object(), {}, true);
    _taken = {.rect = RectOf(*row)};
    HangAtBegin(*_taken.rect);
    return row;
}

// --- Motion

void InfiniteScroll::StopMovement()
{
    ScrollView::StopMovement();
    // The goal is emptied before its waiter is released, so a new goal set in answer isn't lost.
    if (auto goal = std::exchange(_goal, std::nullopt))
        goal->reached.Set();
}

void InfiniteScroll::OnWheel(PointerEvent& event)
{
    if (!_goal)
        ScrollView::OnWheel(event);
}

void InfiniteScroll::OnSizeChanged()
{
    if (!_due && !_rows.empty() && RectOf(*this)->Size() != _shownSize)
        _due = PresentPlace();
}

void InfiniteScroll::OnLateUpdate()
{
    if (_due && !IsTouched())
        Show(*_due);
    else
        FollowSizes();
    ScrollView::OnLateUpdate();
}

void InfiniteScroll::Roll(float seconds)
{
    if (!_goal)
        return ScrollView::Roll(seconds);
    float way = WayToGoal();
    // At speed 10 a frame of 1/60 second covers about 15 percent of what is left. The way is
    // measured anew each time, since real row sizes replace the mean.
    ScrollBy(way * (1 - std::exp(-seconds * _goal->speed)));
    StayInside();

    float left = WayToGoal();
    // Goes on only while more than half a unit is left and the last step gained something;
    // otherwise the rest is done at once.
    if (std::abs(left) > 0.5f && std::abs(left - way) > noise) // the ends of the list may be in the way
        return;
    ScrollBy(left);
    StayInside();
    StopMovement();
}

}
