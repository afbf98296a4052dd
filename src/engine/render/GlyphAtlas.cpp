/*
 * Draws characters into shared pages and remembers where each one lies. Find answers from a table
 * for each face; for a new character, Draw renders it, Reserve finds it a place, and its alpha is
 * copied into the page. Space is never freed singly: when the last page allowed is full, the
 * tables of all faces are emptied and the pages are set aside. The atlas opens its own font
 * objects, because it keeps changing their size and outline.
 */
#include "engine/render/GlyphAtlas.h"

#include "base/Numbers.h"
#include "engine/render/Emoji.h"

#include <SDL_ttf.h>

namespace Engine {

static constexpr int32_t pageSize = 512; // small, because a page goes to the driver as a whole
static constexpr size_t mostPages = 24;

GlyphAtlas::~GlyphAtlas()
{
    for (auto& [font, face] : _faces)
        TTF_CloseFont(face.font);
}

GlyphAtlas::Cell GlyphAtlas::Find(const Font& font, char32_t character, int32_t pixels, int32_t outline)
{
    Face& face = Open(font);
    // Each of the two lower numbers has 16 bits, so both must stay below 65536 and not be
    // negative, or different letters would share a cell.
    uint64_t key = uint64_t(character) << 32 | uint64_t(pixels) << 16 | uint64_t(outline);
    auto found = face.cells.find(key);
    if (found != face.cells.end())
        return found->second;
    Cell cell = Draw(face, character, pixels, outline); // may empty the table
    // Entered only after drawing, so that the new cell outlives an emptying of the table. Blanks
    // are entered too, and so are not drawn again.
    face.cells.emplace(key, cell);
    return cell;
}

GlyphAtlas::Face& GlyphAtlas::Open(const Font& font)
{
    Face& face = _faces[&font];
    if (!face.font) {
        // The size is of no importance, as Draw sets it for each character.
        face.font = font.Open(16);
        TTF_SetFontHinting(face.font, TTF_HINTING_LIGHT);
        face.thinness = font.Thinness();
    }
    return face;
}

GlyphAtlas::Cell GlyphAtlas::Draw(const Face& face, char32_t character, int32_t pixels, int32_t outline)
{
    TTF_Font* font = face.font;
    TTF_SetFontSize(font, pixels);
    // An outline left from the last character would spoil the measures; it is set again just
    // before rendering.
    TTF_SetFontOutline(font, 0);
    std::string text = Emoji::TextOf(character);
    int left = 0, right = 0, bottom = 0, top = 0;
    if (Emoji::FirstOf(character) == character) {
        TTF_GlyphMetrics32(font, character, &left, &right, &bottom, &top, nullptr);
    } else {
        TTF_SizeUTF8(font, text.c_str(), &right, nullptr);
        bottom = TTF_FontDescent(font), top = TTF_FontAscent(font);
    }
    if (left >= right || bottom >= top)
        return {};

    // The picture is at least a line high. The letter stands in it on its baseline and begins at 0 or further
    // right.
    int firstColumn = std::max(left, 0), firstRow = std::max(TTF_FontAscent(font) - top, 0);
    TTF_SetFontOutline(font, outline);
    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> picture(
        TTF_RenderUTF8_Blended(font, text.c_str(), {255, 255, 255, 255}), &SDL_FreeSurface);
    if (!picture)
        return {};

    // The outline adds to both sides: ink from 1 to 11 with an outline of 2 is 14 wide and begins
    // at -1.
    int32_t inkWidth = std::min(right - left + 2 * outline, picture->w - firstColumn);
    int32_t added = RoundToInt(face.thinness * static_cast<float>(pixels)); // on the right of each stroke
    // A cell may be at most 510 pixels, which leaves a free one at each edge of the page. Larger
    // letters are cut off.
    Cell cell{.width = std::min(inkWidth + added, pageSize - 2),
        .height = std::min({top - bottom + 2 * outline, picture->h - firstRow, pageSize - 2}),
        .left = left - outline,
        .top = top + outline};
    Texture& page = Reserve(cell);
    auto target = page.EditPixels();
    for (int32_t row = 0; row < cell.height; ++row) {
        auto* line = static_cast<const uint8_t*>(picture->pixels) + (firstRow + row) * picture->pitch;
        auto* ink = reinterpret_cast<const uint32_t*>(line) + firstColumn;
        for (int32_t column = 0; column < cell.width; ++column) {
            uint8_t& alpha = target[size_t(cell.y + row) * pageSize + cell.x + column].a;
            // Takes the strongest ink from here and up to `added` pixels to the left, which widens
            // strokes to the right. With 1 added, column 5 gets the greater of columns 4 and 5;
            // with 0 this is a plain copy.
            for (int32_t from = std::max(column - added, 0); from <= std::min(column, inkWidth - 1); ++from)
                alpha = std::max(alpha, static_cast<uint8_t>(ink[from] >> 24));
        }
    }
    return cell;
}

// Finds room for the cell. Cells lie in rows from the top, with a free pixel around each.
Texture& GlyphAtlas::Reserve(Cell& cell)
{
    if (_x + cell.width >= pageSize)
        _x = 1, _y += _rowHeight, _rowHeight = 0;
    if (_pages.empty() || _y + cell.height >= pageSize) {
        if (_pages.size() == mostPages) {
            // Cells handed out earlier still point into these pages, so they live on until the
            // next set is full too. The set before them is deleted here.
            _oldPages = std::exchange(_pages, {});
            // Every table has to go, since the pages hold cells of all faces.
            for (auto& [font, face] : _faces)
                face.cells.clear();
        }
        _pages.push_back(std::make_unique<Texture>(pageSize, pageSize, Color32{255, 255, 255, 0}));
        _x = _y = 1, _rowHeight = 0;
    }
    cell.page = _pages.back().get();
    cell.x = _x;
    cell.y = _y;
    // A first cell of 10 by 12 lies at 1, 1. The next one starts at x = 12, and the next row at y
    // = 1 + 13 = 14.
    _x += cell.width + 1;
    _rowHeight = std::max(_rowHeight, cell.height + 1);
    return *_pages.back();
}

}
