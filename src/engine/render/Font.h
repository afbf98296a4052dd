#pragma once

#include "base/Color.h"
#include "base/Rect.h"

namespace Engine {

class Font;

// One character, ready to be drawn. Whoever bends a text moves the corners.
struct Glyph {
    const Font* font = nullptr;
    char32_t character = 0;
    float size = 0;
    Color32 color;
    std::array<Vec2, 4> corners; // of its ink: lower left, upper left, upper right, lower right
};

struct TextOutline {
    float width = 0; // in the units of the text's size
    Color color = Colors::black;
};

// One of the program's own type faces. All measures are for the size 1; they are the same on every machine
// and need no display. Letters are not moved closer in pairs.
class Font {
public:
    static const Font& Regular();
    static const Font& Bold();

    float Ascent() const { return _ascent; }   // from the baseline up
    float Descent() const { return _descent; } // from the baseline down, above 0
    float LineHeight() const { return _lineHeight; }

    // How far the next character stands away. A character that the face lacks shows as a box.
    float Advance(char32_t character) const { return Measure(character).advance; }
    // What the character covers, seen from its place on the baseline.
    Rect Ink(char32_t character) const { return Measure(character).ink; }
    bool Has(char32_t character) const;

    float Width(std::string_view text) const;

    // With its left end on the baseline at `place`.
    Glyph Place(char32_t character, float size, Vec2 place, Color32 color) const;
    std::vector<Glyph> Line(std::string_view text, float size, Vec2 place, Color32 color) const;

    const std::string& File() const { return _file; }

private:
    struct Measures {
        float advance = 0;
        Rect ink;
    };
    struct Face;

    explicit Font(std::string_view file);
    ~Font();
    const Measures& Measure(char32_t character) const;

    std::string _file;
    std::unique_ptr<Face> _face;
    float _ascent = 0, _descent = 0, _lineHeight = 0;
};

}
