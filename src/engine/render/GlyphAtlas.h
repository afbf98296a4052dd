#pragma once

#include "engine/assets/Texture.h"
#include "engine/render/Font.h"

#include <unordered_map>

namespace Engine {

// Characters as white pictures of the exact size in which they are shown, many to a page. When too many pages
// are full, all start anew.
class GlyphAtlas {
public:
    struct Cell {
        const Texture* page = nullptr;               // none for blanks
        int32_t x = 0, y = 0, width = 0, height = 0; // on the page, from its top
        int32_t left = 0, top = 0; // seen from the character's place on the baseline, up is above 0
    };

    GlyphAtlas() = default;
    ~GlyphAtlas();
    GlyphAtlas(const GlyphAtlas&) = delete;

    // `pixels` is the size of the letters, `outline` what is added around them. A page stays at least as long
    // as a text takes to be drawn.
    Cell Find(const Font& font, char32_t character, int32_t pixels, int32_t outline);

private:
    struct Face {
        TTF_Font* font = nullptr;
        float thinness = 0;
        std::unordered_map<uint64_t, Cell> cells;
    };

    Face& Open(const Font& font);
    Cell Draw(const Face& face, char32_t character, int32_t pixels, int32_t outline);
    Texture& Reserve(Cell& cell);

    std::unordered_map<const Font*, Face> _faces;
    std::vector<std::unique_ptr<Texture>> _pages, _oldPages;
    int32_t _x = 0, _y = 0, _rowHeight = 0; // where the next cell goes on the last page
};

}
