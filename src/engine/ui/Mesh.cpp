/*
 * Holds what a graphic draws and can turn its areas into plain triangles, with colour and picture
 * position worked out for each corner.
 */
#include "engine/ui/Mesh.h"

#include "engine/render/AreaMesh.h"

#include <glm/common.hpp>

namespace Engine {

void Mesh::Clear()
{
    areas.clear();
    triangles.clear();
    glyphs.clear();
    outline = {};
    shadow = 0;
    texture = nullptr;
}

// The soft rim is left out, and the slivers where it ended.
static bool IsInner(const AreaMesh::Corner* corners)
{
    // The cross product is twice the triangle's area, so what has 0.005 or less is dropped.
    Vec2 a = corners[1].place - corners[0].place, b = corners[2].place - corners[0].place;
    return corners[0].cover == 1 && corners[1].cover == 1 && corners[2].cover == 1 &&
           std::abs(a.x * b.y - a.y * b.x) > 0.01f;
}

std::vector<Vertex>& Mesh::ToTriangles()
{
    AreaMesh cut;
    for (const Piece& piece : areas) {
        const Area& area = piece.area;
        cut.Cut(area, {{1000, 0}, {0, 1000}}); // so finely that nobody misses the rim
        const auto& corners = cut.Triangles();
        for (size_t i = 0; i < corners.size(); i += 3) {
            for (size_t k = i; IsInner(&corners[i]) && k < i + 3; ++k) {
                // The place within the area from 0 to 1: in one that is 200 wide and begins at
                // -100, x = 50 gives 0.75. Colour and picture position both follow from it.
                Vec2 part = glm::clamp((corners[k].place - area.rect.Min()) / area.rect.Size(), 0.f, 1.f);
                triangles.push_back({corners[k].place, piece.paint.ColorAt(part).ToBytes(),
                    piece.paint.source.Min() + piece.paint.source.Size() * part});
            }
        }
    }
    // The areas now live on as triangles; kept, they would be there twice, and a second call would
    // add them again.
    areas.clear();
    return triangles;
}

}
