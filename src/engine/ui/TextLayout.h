#pragma once

#include "engine/render/Font.h"
#include "engine/ui/Markup.h"

#include <limits>

namespace Engine {

// How a text is set. Lengths are in the units of its rectangle.
struct TextFormat {
    const Font* font = &Font::Sentence(); // none: nothing is shown
    float size = 36;

    // The largest size between these two at which the text fits counts in place of `size`.
    bool isFitted = false;
    float minSize = 18;
    float maxSize = 72;

    bool hasMarkup = true;
    bool wraps = true;
    Vec2 alignment{0, 1}; // where in the rectangle, from its lower left corner (0, 0) to (1, 1)
};

// A text cut into lines, with the place of each character. Needs no display. Characters count as the player
// sees them, without tags.
class TextLayout {
public:
    struct Character : MarkedCharacter {
        float left = 0, width = 0; // from cursor to cursor
        int32_t line = 0;
    };
    struct Line {
        int32_t first = 0, end = 0; // characters; a line break belongs to the line that it ends
        float left = 0, width = 0;
        float baseline = 0, ascent = 0, descent = 0;

        float Height() const { return ascent + descent; }
    };

    TextLayout() = default;
    TextLayout(std::string_view text, const TextFormat& format, const Rect& box);

    // The size that a text wishes for; a fitted one in its largest letters.
    static Vec2 Measure(std::string_view text, const TextFormat& format,
        float width = std::numeric_limits<float>::infinity());

    float FontSize() const { return _size; } // as fitted

    // The lines. There is always one, also without characters.
    const std::vector<Line>& Lines() const { return _lines; }
    const std::vector<Character>& Characters() const { return _characters; }
    // The glyphs that are drawn, one for each character; blanks and icons have no ink. Corners may be moved.
    const std::vector<Glyph>& Glyphs() const { return _glyphs; }
    std::span<Glyph> EditGlyphs() { return _glyphs; }
    // Sets the colour of characters without one of their own.
    void SetColor(Color color);

    // The edge before a character, as high as its line and without width; beyond the last one the text's end.
    Rect CursorAt(int32_t character) const;
    // The character before which the nearest edge lies.
    int32_t CharacterAt(Vec2 point) const;
    // The target of the link at this place.
    std::optional<std::string_view> FindLink(Vec2 point) const;

private:
    void Read(std::string_view text, const TextFormat& format);
    void Fit(const TextFormat& format, Vec2 room);
    void Balance(const TextFormat& format, float width);
    bool BreakLines(const TextFormat& format, float size, float room); // false: some do not fit
    void EndLine(const TextFormat& format, int32_t end, bool isBroken);
    void Align(const TextFormat& format, const Rect& box);
    void PlaceGlyphs(const TextFormat& format);

    std::vector<Character> _characters;
    std::vector<std::string> _links;
    std::vector<Line> _lines{{}};
    std::vector<Glyph> _glyphs;
    float _size = 0;
    Vec2 _extent{};
};

}
