#pragma once

#include "engine/ui/LayoutRect.h"

namespace Engine {

class Canvas;
class LayoutGroup;

// In each frame, the loop lays out the parts that have changed, and no others.
class LayoutLoop {
public:
    static LayoutLoop& Get();

    void Run();

    // Also tells the rectangle's components when its size has really changed.
    void NoteChange(LayoutRect& rect);
    void Mark(const Ref<LayoutRect>& rect);

    // The enabled canvases. Handles, because a derived class may forget to call the inherited OnDisable.
    std::vector<Ref<Canvas>> canvases;
    std::vector<Ref<LayoutGroup>> groups;

private:
    void TellSizes();

    std::vector<Ref<LayoutRect>> _changed, _telling;
    std::vector<Ref<LayoutRect>> _marked, _rebuilding;
};

}
