#pragma once

#include "engine/ui/LayoutRect.h"

namespace Engine {

// Places parts that nobody gave a place: line below line, each in the middle, and all of them so small that
// they fit in.
class PartColumn {
public:
    // Places it behind the last part, or on a new line when there is no room.
    void Add(const Ref<LayoutRect>& part);
    void EndLine();

    bool IsEmpty() const { return _lines.front().parts.empty(); }
    Vec2 Size() const;
    void FitInto(const Rect& room); // without an area: as large as they are

private:
    struct Line {
        std::vector<Ref<LayoutRect>> parts;
        Vec2 size{};
    };
    std::vector<Line> _lines{{}};
};

}
