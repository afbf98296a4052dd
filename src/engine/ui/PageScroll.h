#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace Engine {

// Shows one child of its content at a time, side by side, and always comes to rest in the middle of one.
// Strokes up and down move the list in which it lies.
class PageScroll : public ScrollView {
public:
    PageScroll();

    Event<int32_t> SELECTED;   // a page became the current one
    OPTIONAL(Text, pageLabel); // "1/5"

    // Takes the active children of the content as its pages and shows the first.
    void Reset();
    // All of these ignore a page that isn't there.
    void GoTo(int32_t page);
    void Remove(int32_t page); // destroys it, too
    int32_t Current() const { return _current; }
    int32_t PageCount() const { return static_cast<int32_t>(_pages.size()); }

    // Sets the number of pages for the label, if the pages are yet to come.
    void SetPageCount(int32_t count);

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;
    void OnDisable() override;

protected:
    void Roll(float seconds) override;

private:
    Ref<ScrollView> FindList() const;
    float WayTo(int32_t page) const;
    void ShowLabel();

    Ref<ScrollView> _draggedList;
    std::vector<Ref<SceneObject>> _pages;
    int32_t _current = 0;
    int32_t _shownCount = 0;
    bool _isNew = false; // the pages go to their places at once
};

}
