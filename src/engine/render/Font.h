#pragma once

#include "base/Color.h"
#include "base/Rect.h"
#include "base/Ref.h"

typedef struct _TTF_Font TTF_Font;

namespace Engine {

class Font;
class Sprite;

// One character, ready to be drawn. Whoever bends a text moves the corners.
struct Glyph {
    const Font* font = nullptr; // none: a coloured picture
    char32_t character = 0;
    float size = 0;
    Color32 color;
    std::array<Vec2, 4> corners; // of its ink: lower left, upper left, upper right, lower right
    Ref<const Sprite> icon;      // the picture, if it isn't the character's own
};

struct TextOutline {
    float width = 0; // in the units of the text's size
    Color color = Colors::black;
};

// One of the program's own type faces. All measures are for the size 1; they are the same on every machine
// and need no display. Letters are not moved closer in pairs. A character that the face lacks is taken from
// one that has it, or shows as a box.
class Font {
public:
    static const Font& Title(); // also for buttons and numbers
    static const Font& Sentence();

    // Lines are centred on their capitals.
    float Ascent() const { return (_lineHeight + _capitals) / 2; }  // from the baseline up
    float Descent() const { return (_lineHeight - _capitals) / 2; } // from the baseline down, above 0

    // How far the next character stands away.
    float Advance(char32_t character) const { return Measure(character).advance; }
    // The rectangle that the character covers, seen from its place on the baseline.
    Rect Ink(char32_t character) const { return Measure(character).ink; }

    float Width(std::string_view text) const;

    // Puts the character's left end on the baseline at `place`.
    Glyph Place(char32_t character, float size, Vec2 place, Color32 color) const;
    std::vector<Glyph> Line(std::string_view text, float size, Vec2 place, Color32 color) const;

    // The library's own object for a font file of the program's.
    static TTF_Font* Open(std::string_view file, int32_t size);
    TTF_Font* Open(int32_t size) const;
    // How much wider its strokes must be to go with the others.
    float Thinness() const { return _file.thinness; }

private:
    struct Measures {
        const Font* font = nullptr; // that has the character; none: a picture
        float advance = 0;
        Rect ink;
    };
    struct Face;

    struct File {
        std::string_view name;
        float thinness = 0;
        const char* script = nullptr; // whose letters join only when the library is told its name
    };
    static const File fallbacks[];

    Font(const File& file, float lineHeight);
    ~Font();
    static const Font& Fallback(size_t number);
    bool Has(char32_t character) const;
    const Measures& Measure(char32_t character) const;
    const Font* FindOwner(char32_t character) const;

    File _file;
    std::unique_ptr<Face> _face;
    float _lineHeight, _capitals;
};

}
