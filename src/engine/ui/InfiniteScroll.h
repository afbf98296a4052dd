#pragma once

#include "base/Task.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"

namespace Engine {

enum class ListAnchor : uint8_t { Beginning, Middle, End };

// A list of any length, of which only the rows exist that can be seen. They may differ in kind and size, and
// change their size later:
//
//     _view->list->ROW_NEEDED.Add(this, &FriendsMediator::ShowRow);
//     _view->list->RebuildContent(_friends.size());
//     ...
//     void ShowRow(int32_t index)
//     {
//         Ref<FriendRow> row = _view->list->Take(_view->row);
//         row->name->SetText(_friends[index].Name);
//     }
class InfiniteScroll : public ScrollView {
public:
    // The row with this index comes into view, or is to be shown anew.
    Event<int32_t> ROW_NEEDED;

    float spacing = 24;
    Padding padding;         // along the list: before the first row, and after the last
    bool isReversed = false; // begins at the bottom or at the right
    bool isEndless = false;  // asks for any index, also below 0

    // Shows them from the first one on.
    void RebuildContent(int32_t count);
    // Shows them anew, and in the same place, as soon as no finger holds a button in them.
    void RefreshContent(int32_t count);
    void RefreshContent() { RefreshContent(_count); }

    // A new copy of the template, which goes when the row is out of sight or shown anew. Each ROW_NEEDED
    // takes one.
    template <std::derived_from<Component> T> Ref<T> Take(const Ref<T>& rowTemplate)
    {
        return TakeRow(rowTemplate->Object())->template Get<T>();
    }

    std::vector<int32_t> VisibleIndexes() const;

    // Puts the row at the beginning, in the middle or at the end of what is seen: at once, or in a motion
    // that can be awaited, until it ends or the player takes over. Both throw where there is no such row. The
    // motion ends `offset` units beyond the row's place; at speed 10 it takes half a second.
    void GoToListItem(int32_t index, ListAnchor anchor = ListAnchor::Beginning);
    Task<> ScrollToListItem(
        int32_t index, ListAnchor anchor = ListAnchor::Beginning, float offset = 0, float speed = 10);

    // For a window that comes back to the place where the player left it.
    void SaveScrollPosition() { _saved = PresentPlace(); }
    void UpdatePosition(); // goes there, if one was saved
    void ClearPositionHistory() { _saved.reset(); }

    void StopMovement() override;
    void OnWheel(PointerEvent& event) override;
    void OnLateUpdate() override;
    void OnSizeChanged() override;

protected:
    void SetContentPosition(const Vec2& anchoredPosition) override;
    Ends SeenEnds() const override;
    void Roll(float seconds) override;

private:
    // A row's place along the list, from the origin of the content.
    struct Row {
        int32_t index = 0;
        float begin = 0, size = 0;
        Ref<LayoutRect> rect;

        float End() const { return begin + size; }
    };
    struct Place {
        int32_t index;
        float begin; // from where the window begins
    };
    struct Goal {
        int32_t index;
        ListAnchor anchor;
        float offset, speed;
        Completion<> reached;
    };

    Axis LongAxis() const { return vertical ? Axis::Y : Axis::X; }
    int Along() const { return static_cast<int>(LongAxis()); }
    float Direction() const { return vertical == isReversed ? 1 : -1; } // on the screen
    float WindowBegin() const { return -Direction() * content->AnchoredPosition()[Along()]; }
    float WindowSize() const { return ShownRect()->Size()[Along()]; }
    float Margin(ListAnchor end) const; // before the first row, or after the last
    bool HasRow(int32_t index) const;
    void ExpectRow(int32_t index) const;

    // Rows out of sight count as large as the mean of those that were seen.
    float MeanStep() const { return _measured / static_cast<float>(_measuredCount) + spacing; }
    Row Find(int32_t index) const;
    float WayTo(int32_t index, ListAnchor anchor) const;
    float WayToGoal() const { return WayTo(_goal->index, _goal->anchor) + _goal->offset; }
    void ScrollBy(float way) { MoveBy(Vec2(-Direction() * way)); }
    void StayInside();

    void Show(Place place);
    Place PresentPlace() const;
    bool IsTouched() const;
    void Fill();
    void Jump();
    bool Add(int32_t index, float edge, bool isBefore = false);
    void HangAtBegin(LayoutRect& rect) const;
    void Put(const Row& row) const;
    float SizeOf(const Row& row) const;
    void FollowSizes();
    void PutAway(size_t row);
    Ref<SceneObject> TakeRow(const Ref<SceneObject>& rowTemplate);

    int32_t _count = 0;
    std::vector<Row> _rows; // in order, without gaps
    Row _taken;
    float _measured = 0;
    int32_t _measuredCount = 0;

    bool _isFilling = false;
    std::optional<Place> _saved;
    std::optional<Place> _due; // to be shown with the next frame
    Vec2 _shownSize{};         // of the list, when the rows were made for it
    std::optional<Goal> _goal;
};

}
