/*
 * Measures text and sets out its characters, without drawing them. Each character goes through
 * Measure, which finds the face that owns it, takes its size from a very large copy of that face
 * and keeps the result scaled to size 1. Widths and lines are then sums and multiples of these
 * numbers. If a face lacks a character, the fallbacks are asked in order, and a missing owner
 * stands for a coloured picture.
 */
#include "engine/render/Font.h"

#include "engine/assets/ContentFolder.h"
#include "engine/render/Emoji.h"

#include <SDL_ttf.h>

#include <unordered_map>

namespace Engine {

// Large enough that whole pixels are as fine as the face's own grid.
static constexpr int32_t measuredSize = 2048;

struct Font::Face {
    TTF_Font* font = nullptr;
    std::unordered_map<char32_t, Measures> measures;
};

TTF_Font* Font::Open(std::string_view file, int32_t size)
{
    // The library is started by whichever font is opened first, so nobody has to do it beforehand.
    if (!TTF_WasInit() && TTF_Init() != 0)
        throw std::runtime_error(fmt::format("The text library does not start: {}", TTF_GetError()));
    std::string path = fmt::format("{}/fonts/{}", ContentFolder(), file);
    TTF_Font* font = TTF_OpenFont(path.c_str(), size);
    if (!font)
        throw std::runtime_error(fmt::format("The font {} cannot be read: {}", path, TTF_GetError()));
    return font;
}

// Each call gives a new object, so a caller may change its size or hinting without disturbing the
// measures here.
TTF_Font* Font::Open(int32_t size) const
{
    TTF_Font* font = Open(_file.name, size);
    if (_file.script)
        TTF_SetFontScriptName(font, _file.script);
    return font;
}

// `_file` must be declared before `_face`, because Open reads it while `_face` is being made.
Font::Font(const File& file, float lineHeight)
    : _file(file),
      _face(std::make_unique<Face>(Open(measuredSize))),
      _lineHeight(lineHeight)
{
    // Must come before the first measurement, since Measure keeps its results and hinting would
    // change them.
    TTF_SetFontHinting(_face->font, TTF_HINTING_NONE);
    _capitals = Ink('H').height;
}

// Stands here because Face is complete only in this file, and the unique_ptr needs that to delete
// it.
Font::~Font() = default;

// All stay until the program ends, so that texts may be measured while it closes.
const Font& Font::Title()
{
    static const Font& font = *new Font({"Dosis-ExtraBold.otf"}, 1.2f);
    return font;
}

const Font& Font::Sentence()
{
    static const Font& font = *new Font({"Lato-Bold.ttf"}, 1.35f);
    return font;
}

// Each is opened when somebody writes what those before it lack. The last one knows Chinese, Japanese and
// Korean, and is the largest.
constexpr Font::File Font::fallbacks[] = {
    {"DejaVuSans-Bold.ttf"},
    {"Loma-Bold.ttf", 0, "Thai"},
    {"Lohit-Devanagari.ttf", 0.04f, "Deva"},
    {"DroidSansFallback.ttf", 0.04f},
};

const Font& Font::Fallback(size_t number)
{
    static std::array<const Font*, std::size(fallbacks)> fonts{};
    if (!fonts[number])
        fonts[number] = new Font(fallbacks[number], 1.2f);
    return *fonts[number];
}

// A sequence is judged by its first character alone; its marks are not looked up.
bool Font::Has(char32_t character) const
{
    return TTF_GlyphIsProvided32(_face->font, Emoji::FirstOf(character));
}

const Font* Font::FindOwner(char32_t character) const
{
    if (Emoji::IsAlwaysColored(character))
        return nullptr;
    if (Has(character))
        return this;
    // Signs that the first fallback lacks but the colour font has become pictures, before the
    // later and larger fonts are opened.
    if (!Fallback(0).Has(character) && Emoji::Has(character))
        return nullptr;
    for (size_t i = 0; i < std::size(fallbacks); ++i) {
        if (Fallback(i).Has(character))
            return &Fallback(i);
    }
    // Nobody has it, so the first fallback shows its box.
    return &Fallback(0);
}

const Font::Measures& Font::Measure(char32_t character) const
{
    auto [entry, isNew] = _face->measures.try_emplace(character);
    // Stays valid while FindOwner opens other fonts, because those fill tables of their own.
    Measures& measures = entry->second;
    if (!isNew)
        return measures;

    measures.font = FindOwner(character);
    if (!measures.font) {
        constexpr float side = 1.15f;
        measures.advance = side;
        // Centres the picture on the capitals. If they are 0.7 high, it reaches from (0.7 - 1.15)
        // / 2 = -0.225 to 0.925.
        measures.ink = {0, (_capitals - side) / 2, side, side};
        return measures;
    }
    TTF_Font* font = measures.font->_face->font;
    int left = 0, right = 0, bottom = 0, top = 0, advance = 0;
    if (Emoji::FirstOf(character) == character) {
        TTF_GlyphMetrics32(font, character, &left, &right, &bottom, &top, &advance);
    } else { // nobody tells where its ink lies
        TTF_SizeUTF8(font, Emoji::TextOf(character).c_str(), &advance, nullptr);
        // Takes the full height of the line instead, from the descent, which is below 0, to the
        // ascent.
        right = advance, bottom = TTF_FontDescent(font), top = TTF_FontAscent(font);
    }
    // An advance of 1024 pixels at the measured size becomes 0.5, which is 10 pixels for text of
    // size 20.
    constexpr float unit = 1.f / measuredSize;
    measures.advance = advance * unit;
    measures.ink = {left * unit, bottom * unit, (right - left) * unit, (top - bottom) * unit};
    return measures;
}

float Font::Width(std::string_view text) const
{
    float width = 0;
    // Ends when 0 is read, which is what the end of the text gives.
    for (size_t at = 0; char32_t character = Emoji::ReadForward(text, at);)
        width += Advance(character);
    return width;
}

Glyph Font::Place(char32_t character, float size, Vec2 place, Color32 color) const
{
    const Measures& measures = Measure(character);
    Vec2 min = place + measures.ink.Min() * size, max = place + measures.ink.Max() * size;
    return {measures.font, character, size, color, {min, {min.x, max.y}, max, {max.x, min.y}}};
}

std::vector<Glyph> Font::Line(std::string_view text, float size, Vec2 place, Color32 color) const
{
    std::vector<Glyph> glyphs;
    for (size_t at = 0; char32_t character = Emoji::ReadForward(text, at);) {
        glyphs.push_back(Place(character, size, place, color));
        place.x += Advance(character) * size;
    }
    return glyphs;
}

}
