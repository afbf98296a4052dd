/*
 * Lays the input out with and without markup, at widths 0 and 200 and once fitted to 300, and
 * aborts when the result breaks the rules in Check.
 */
#include "engine/ui/TextLayout.h"

#include <cmath>

using namespace Engine;

static void Expect(bool holds)
{
    if (!holds)
        abort();
}

// Whatever players, servers and translators write can be laid out: every character lies on one line, in the
// order of the text, at a place that exists.
static void Check(const TextLayout& layout, std::string_view text)
{
    int32_t next = 0;
    for (const TextLayout::Line& line : layout.Lines()) {
        // Each line starts where the one before ended, so with the count below no character is
        // skipped or shared. Empty lines are allowed.
        Expect(line.first == next && line.end >= line.first && std::isfinite(line.baseline));
        next = line.end;
    }
    Expect(next == static_cast<int32_t>(layout.Characters().size()));
    Expect(layout.Glyphs().size() == layout.Characters().size());

    uint32_t byte = 0;
    for (const TextLayout::Character& character : layout.Characters()) {
        // Characters may share a byte but never go back. UTF-16 never needs more units than UTF-8
        // needs bytes: a three-byte character takes one unit, a four-byte one takes two.
        Expect(character.byte >= byte && character.byte < text.size() && character.utf16 <= character.byte);
        Expect(std::isfinite(character.left) && character.width >= 0);
        byte = character.byte;
    }
    // With no characters this asks for the cursor at 0, which must work too.
    Rect cursor = layout.CursorAt(next / 2);
    int32_t found = layout.CharacterAt(cursor.Center());
    Expect(found >= 0 && found <= next);
    layout.FindLink(cursor.Center());
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    std::string_view text(reinterpret_cast<const char*>(data), size);
    for (bool hasMarkup : {true, false}) {
        for (float width : {0.f, 200.f})
            Check(TextLayout(text, {.hasMarkup = hasMarkup}, {0, 0, width, 100}), text);
        Check(TextLayout(text, {.isFitted = true, .hasMarkup = hasMarkup}, {0, 0, 300, 100}), text);
    }
    return 0;
}
