#pragma once

#include "base/Ref.h"
#include "engine/render/Area.h"
#include "engine/render/Font.h"
#include "engine/render/Surface.h"

namespace Engine {

// What a graphic shows, around the origin of its rectangle: areas first, then triangles, then letters.
struct Mesh {
    struct Piece {
        Area area;
        Paint paint;                // its own picture isn't used, but the one below
        Ref<const Texture> texture; // none: that of the mesh
    };

    std::vector<Piece> areas;
    std::vector<Vertex> triangles; // three corners each
    std::vector<Glyph> glyphs;
    TextOutline outline;
    float shadow = 0;           // how far that of the letters falls below them
    Ref<const Texture> texture; // on all areas and triangles without their own

    void Clear(); // keeps the memory

    // Turns the areas into triangles with hard edges, for whoever wants to bend them.
    std::vector<Vertex>& ToTriangles();
};

}
