/*
 * Builds an ellipse of triangles in rings around the centre of the rectangle, fading to nothing at
 * its edge.
 */
#include "engine/ui/Glow.h"

#include <numbers>

namespace Engine {

void Glow::BuildMesh(Mesh& mesh)
{
    constexpr int32_t rings = 6, steps = 32;
    Rect rect = RectOf(*this)->GetRect();
    auto corner = [&](int32_t ring, int32_t step) {
        // Runs from 0 in the centre to 1 at the edge. Halfway the alpha is 0.75 squared, about
        // 0.56; the square lets it run out gently, without a visible rim.
        float way = static_cast<float>(ring) / rings, rest = 1 - way * way;
        float angle = 2 * std::numbers::pi_v<float> / steps * static_cast<float>(step);
        Vec2 place = rect.Center() + rect.Size() / 2.f * way * Vec2(std::cos(angle), std::sin(angle));
        return Vertex{place, GetColor().WithAlpha(rest * rest).ToBytes()};
    };
    for (int32_t ring = 0; ring < rings; ++ring) {
        for (int32_t step = 0; step < steps; ++step) {
            Vertex a = corner(ring, step), b = corner(ring + 1, step), c = corner(ring + 1, step + 1);
            mesh.triangles.insert(mesh.triangles.end(), {a, b, c});
            // In the innermost ring both inner corners are the centre, so this triangle would be
            // empty.
            if (ring > 0)
                mesh.triangles.insert(mesh.triangles.end(), {a, c, corner(ring, step + 1)});
        }
    }
}

}
