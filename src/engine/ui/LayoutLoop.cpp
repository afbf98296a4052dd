/*
 * Runs the layouts of a frame in passes until nothing is marked any more. Each pass lets the
 * groups look at their children, tells of changed sizes and rebuilds what these two steps marked.
 * Both pairs of lists are swapped before they are walked, so whatever is noted meanwhile goes into
 * the other list and waits for a later round.
 */
#include "engine/ui/LayoutLoop.h"

#include "engine/scene/SceneLoop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroup.h"

namespace Engine {

LayoutLoop& LayoutLoop::Get()
{
    // Never destroyed, so it can still be used while other statics are torn down at exit.
    static auto& loop = *new LayoutLoop;
    return loop;
}

// A layout changes sizes, which may call for another one, level by level where groups fit their contents.
// Those that never settle go on in the next frame.
void LayoutLoop::Run()
{
    std::erase(canvases, nullptr);
    for (const Ref<Canvas>& canvas : canvases)
        canvas->FitScreen();

    for (int pass = 0; pass < 12; ++pass) {
        std::erase(groups, nullptr);
        for (const Ref<LayoutGroup>& group : groups)
            group->NoticeChildren();
        TellSizes();
        if (_marked.empty())
            return;
        std::swap(_marked, _rebuilding);
        for (const Ref<LayoutRect>& rect : _rebuilding)
            RebuildNow(rect);
        _rebuilding.clear();
    }
}

void LayoutLoop::NoteChange(LayoutRect& rect)
{
    if (!std::exchange(rect._isListed, true))
        _changed.push_back(&rect);
}

void LayoutLoop::TellSizes()
{
    std::swap(_changed, _telling);
    for (const Ref<LayoutRect>& rect : _telling) {
        if (!rect)
            continue;
        // Cleared before anyone is told, so that a change made in response is listed again.
        rect->_isListed = false;
        if (!rect->IsActiveAndEnabled() || rect->Size() == rect->_toldSize)
            continue;
        rect->_toldSize = rect->Size();
        MarkForRebuild(rect);
        SceneLoop::Get().SizeChanged(*rect->Object());
    }
    _telling.clear();
}

void LayoutLoop::Mark(const Ref<LayoutRect>& rect)
{
    if (std::ranges::find(_marked, rect) == _marked.end())
        _marked.push_back(rect);
}

}
