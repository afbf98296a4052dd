/*
 * Keeps a list of pages and the index of the current one, and each Roll brings the content nearer
 * to that page, so GoTo only has to change the index. A drag that begins more up or down than
 * sideways is handed to the list above, if there is one, and the later drag events follow it there
 * until that list is no longer dragged. When a drag of its own ends, the nearest page becomes the
 * current one. The pages are gathered by Reset alone, so it has to be called again when the
 * content gets other children.
 */
#include "engine/ui/PageScroll.h"

namespace Engine {

PageScroll::PageScroll()
{
    horizontal = true;
    vertical = false;
}

void PageScroll::Reset()
{
    _pages.clear();
    for (SceneObject* child : content->Object()->Children()) {
        if (child->IsActive() && !child->IsDestroyed())
            _pages.push_back(child);
    }
    _current = 0;
    _isNew = true;
    SetPageCount(PageCount());
}

void PageScroll::GoTo(int32_t page)
{
    if (page < 0 || page >= PageCount() || page == _current)
        return;
    _current = page;
    ShowLabel();
    SELECTED.Invoke(page);
}

void PageScroll::Remove(int32_t page)
{
    if (page < 0 || page >= PageCount())
        return;
    Destroy(_pages[page]);
    _pages.erase(_pages.begin() + page);
    // Later pages move down by one: with the current page 3, removing page 1 makes it 2. If the
    // current one was the last, the one before takes over, and 0 stays when none is left.
    if (page < _current || _current == PageCount())
        _current = std::max(0, _current - 1);
    SetPageCount(PageCount());
}

void PageScroll::SetPageCount(int32_t count)
{
    _shownCount = count;
    ShowLabel();
}

void PageScroll::ShowLabel()
{
    if (pageLabel)
        pageLabel->SetText(fmt::format("{}/{}", _current + 1, _shownCount));
}

float PageScroll::WayTo(int32_t page) const
{
    // Above 0 when the page lies left of the middle, so it is just what the content has to move
    // by.
    return _pages[page] ? ShownRect()->GetRect().Center().x - Seen(RectOf(*_pages[page])).Center().x : 0;
}

Ref<ScrollView> PageScroll::FindList() const
{
    Ref<SceneObject> parent = Object()->Parent();
    return parent ? parent->FindAbove<ScrollView>() : nullptr;
}

void PageScroll::OnBeginDrag(PointerEvent& event)
{
    Vec2 way = event.position - event.pressPosition;
    // Decided only while nothing drags this view, so a second finger can't take a running drag
    // over to the list.
    if (!IsDragged() && std::abs(way.y) > std::abs(way.x))
        _draggedList = FindList();
    if (_draggedList)
        _draggedList->OnBeginDrag(event);
    else
        ScrollView::OnBeginDrag(event);
}

void PageScroll::OnDrag(PointerEvent& event)
{
    if (_draggedList)
        _draggedList->OnDrag(event);
    else
        ScrollView::OnDrag(event);
}

void PageScroll::OnWheel(PointerEvent& event)
{
    if (Ref<ScrollView> list = FindList())
        list->OnWheel(event);
}

void PageScroll::OnEndDrag(PointerEvent& event)
{
    if (_draggedList) {
        _draggedList->OnEndDrag(event);
        // The list may still be held by another finger, whose events must go on reaching it.
        if (!_draggedList->IsDragged())
            _draggedList = nullptr;
        return;
    }
    ScrollView::OnEndDrag(event);
    float pageWidth = ShownRect()->Width();
    if (IsDragged() || _pages.empty() || pageWidth <= 0)
        return;

    // A short quick stroke turns the page too.
    float stroke = Velocity().x * 0.2f;
    int32_t nearest = 0;
    for (int32_t page = 1; page < PageCount(); ++page) {
        // Compares where the pages would be after the stroke: with pages 400 apart and a stroke of
        // -300, the current one is 300 off and the next only 100, so the next wins.
        if (std::abs(WayTo(page) - stroke) < std::abs(WayTo(nearest) - stroke))
            nearest = page;
    }
    // However strong the stroke, it turns one page at most. If the page stays the same, GoTo does
    // nothing and Roll brings it back to the middle.
    GoTo(std::clamp(nearest, _current - 1, _current + 1));
}

// Lets go of the pages, because it doesn't hear of the finger any more.
void PageScroll::OnDisable()
{
    ScrollView::OnDisable();
    if (Ref<ScrollView> list = std::exchange(_draggedList, nullptr))
        list->LetGo();
}

void PageScroll::Roll(float seconds)
{
    StopMovement();
    if (_pages.empty())
        return;
    bool jumps = std::exchange(_isNew, false);
    if (jumps)
        RebuildNow(content); // else the pages would have their places only later in the frame
    float way = WayTo(_current);
    // The share depends on the time gone by, so the speed is the same at any frame rate: 1/60 s
    // covers about 18% of the way. Shares alone would never quite arrive, so the last half unit is
    // taken at once.
    if (std::abs(way) > noise)
        MoveBy({jumps || std::abs(way) < 0.5f ? way : way * (1 - std::exp(-seconds * 12)), 0});
}

}
