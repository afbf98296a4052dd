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
    texture = nullptr;
}

std::vector<Vertex>& Mesh::ToTriangles()
{
    AreaMesh cut;
    for (const Piece& piece : areas) {
        cut.Cut(piece.area, {{1000, 0}, {0, 1000}}); // so fine that the soft rim is too narrow to be seen
        const auto& corners = cut.Triangles();
        for (size_t i = 0; i < corners.size(); i += 3) {
            if (corners[i].cover < 1 || corners[i + 1].cover < 1 || corners[i + 2].cover < 1)
                continue;
            for (size_t k = i; k < i + 3; ++k) {
                Rect rect = piece.area.rect;
                Vec2 part = glm::clamp((corners[k].place - rect.Min()) / rect.Size(), 0.f, 1.f);
                Vec2 uv = piece.paint.source.Min() + piece.paint.source.Size() * part;
                triangles.push_back({corners[k].place, piece.paint.ColorAt(part).ToBytes(), uv});
            }
        }
    }
    areas.clear();
    return triangles;
}

}
