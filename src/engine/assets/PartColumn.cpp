/*
 * Gathers parts into lines, keeping the size of each line up to date, and then lays them out
 * around the middle. The list always has a last line, perhaps an empty one.
 */
#include "engine/assets/PartColumn.h"

namespace Engine {

static constexpr float widestLine = 1000;
static constexpr float gap = 10;

void PartColumn::Add(const Ref<LayoutRect>& part)
{
    Vec2 size = part->Size();
    // On an empty line EndLine does nothing, so a part wider than the limit still finds its place
    // there.
    if (_lines.back().size.x + size.x > widestLine)
        EndLine();
    Line& line = _lines.back();
    line.size = {line.size.x + (line.parts.empty() ? 0 : gap) + size.x, std::max(line.size.y, size.y)};
    line.parts.push_back(part);
}

void PartColumn::EndLine()
{
    if (!_lines.back().parts.empty())
        _lines.emplace_back();
}

Vec2 PartColumn::Size() const
{
    Vec2 size{};
    for (const Line& line : _lines) {
        if (!line.parts.empty())
            size = {std::max(size.x, line.size.x), size.y + (size.y > 0 ? gap : 0) + line.size.y};
    }
    return size;
}

void PartColumn::FitInto(const Rect& room)
{
    Vec2 size = Size();
    float scale = 1;
    // The scale starts at 1, so parts shrink but never grow.
    if (room.width > 0 && room.height > 0 && !IsEmpty())
        scale = std::min({scale, room.width / size.x, room.height / size.y});
    // Upwards is positive: the first line starts at half the height.
    float top = size.y / 2;
    for (const Line& line : _lines) {
        float left = -line.size.x / 2;
        for (const Ref<LayoutRect>& part : line.parts) {
            float width = part->Width();
            part->SetAnchoredPosition(Vec2(left + width / 2, top - line.size.y / 2) * scale);
            part->SetLocalScale(Vec3(scale));
            left += width + gap;
        }
        top -= line.size.y + gap;
    }
}

}
