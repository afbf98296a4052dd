#include "engine/render/Font.h"

#include "base/Utf8.h"
#include "engine/assets/ContentFolder.h"

#include <SDL_ttf.h>

#include <unordered_map>

namespace Engine {

// Large enough that whole pixels are as fine as the face's own grid.
static constexpr int measuredSize = 2048;

struct Font::Face {
    TTF_Font* font = nullptr;
    std::unordered_map<char32_t, Measures> measures;
};

Font::Font(std::string_view file)
    : _file(fmt::format("{}/fonts/{}", ContentFolder(), file)),
      _face(std::make_unique<Face>())
{
    if (!TTF_WasInit() && TTF_Init() != 0)
        throw std::runtime_error(fmt::format("The text library does not start: {}", TTF_GetError()));
    _face->font = TTF_OpenFont(_file.c_str(), measuredSize);
    if (!_face->font)
        throw std::runtime_error(fmt::format("The font {} cannot be read: {}", _file, TTF_GetError()));

    TTF_SetFontHinting(_face->font, TTF_HINTING_NONE);
    _ascent = TTF_FontAscent(_face->font) / float(measuredSize);
    _descent = -TTF_FontDescent(_face->font) / float(measuredSize);
    _lineHeight = TTF_FontLineSkip(_face->font) / float(measuredSize);
}

Font::~Font() = default;

// Both stay until the program ends, so that texts may be measured while it closes.
const Font& Font::Regular()
{
    static const Font& font = *new Font("DejaVuSans.ttf");
    return font;
}

const Font& Font::Bold()
{
    static const Font& font = *new Font("DejaVuSans-Bold.ttf");
    return font;
}

const Font::Measures& Font::Measure(char32_t character) const
{
    auto [entry, isNew] = _face->measures.try_emplace(character);
    if (!isNew)
        return entry->second;

    int left = 0, right = 0, bottom = 0, top = 0, advance = 0;
    TTF_GlyphMetrics32(_face->font, character, &left, &right, &bottom, &top, &advance);
    constexpr float unit = 1.f / measuredSize;
    entry->second = {
        advance * unit, Rect{left * unit, bottom * unit, (right - left) * unit, (top - bottom) * unit}};
    return entry->second;
}

bool Font::Has(char32_t character) const
{
    return TTF_GlyphIsProvided32(_face->font, character);
}

float Font::Width(std::string_view text) const
{
    float width = 0;
    for (size_t at = 0; char32_t character = ReadForward(text, at);)
        width += Advance(character);
    return width;
}

Glyph Font::Place(char32_t character, float size, Vec2 place, Color32 color) const
{
    Rect ink = Ink(character);
    Vec2 min = place + ink.Min() * size, max = place + ink.Max() * size;
    return {this, character, size, color, {min, {min.x, max.y}, max, {max.x, min.y}}};
}

std::vector<Glyph> Font::Line(std::string_view text, float size, Vec2 place, Color32 color) const
{
    std::vector<Glyph> glyphs;
    for (size_t at = 0; char32_t character = ReadForward(text, at);) {
        glyphs.push_back(Place(character, size, place, color));
        place.x += Advance(character) * size;
    }
    return glyphs;
}

}
