/*
 * Draws the caret or the selection of a text as plain areas. Show turns two byte positions into
 * rectangles of the layout and restarts the blinking; Blink then changes only the alpha.
 */
#include "engine/ui/TextCursor.h"

#include "base/Time.h"
#include "engine/assets/Theme.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/TextLayout.h"

namespace Engine {

TextCursor::TextCursor()
{
    receivesTouches = false;
    SetColor(Theme::azure);
}

Ref<TextCursor> TextCursor::AddTo(const Ref<SceneObject>& text)
{
    Ref<TextCursor> cursor = SceneObject::Create("cursor", text)->Add<TextCursor>();
    Ref<LayoutRect> rect = RectOf(*cursor);
    // With the same pivot and full stretch, both share one origin, so places from the layout hold
    // here unchanged.
    rect->SetPivot(RectOf(*text)->Pivot());
    rect->SetAnchors({0, 0}, {1, 1});
    rect->SetSizeDelta({0, 0});
    return cursor;
}

void TextCursor::Show(const TextLayout& layout, size_t anchor, size_t caret)
{
    auto characterAt = [&](size_t byte) {
        const auto& characters = layout.Characters();
        // Needs characters in the order of their bytes. A position behind the last one gives their
        // count.
        auto found = std::ranges::lower_bound(characters, byte, {}, &TextLayout::Character::byte);
        return static_cast<int32_t>(found - characters.begin());
    };
    _areas.clear();
    int32_t first = characterAt(std::min(anchor, caret)), end = characterAt(std::max(anchor, caret));
    for (int32_t i = first; i < end; ++i) {
        // One area for each character, so a selection may run over several lines.
        Rect area = layout.CursorAt(i);
        area.width = layout.Characters()[i].width;
        _areas.push_back(area);
    }
    _isSelection = first != end;
    if (!_isSelection) {
        Rect line = layout.CursorAt(end);
        float width = line.height / 12;
        _areas.push_back({line.x - width / 2, line.y, width, line.height});
    }
    _shownAt = Time::RealSinceStart();
    MarkDirty();
}

void TextCursor::Blink()
{
    // Seen in the first half of each second, counted from Show, so the caret is visible right
    // after a move.
    bool isSeen = std::fmod(Time::RealSinceStart() - _shownAt, 1) < 0.5;
    SetAlpha(_isSelection ? 0.35f : isSeen ? 1 : 0.2f);
}

void TextCursor::BuildMesh(Mesh& mesh)
{
    for (const Rect& area : _areas)
        mesh.areas.push_back({{.rect = area}, GetColor().WithAlpha(1)});
}

}
