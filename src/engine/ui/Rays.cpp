/*
 * Builds a wheel of 14 rays, bright in the middle and clear at the end, whose angle follows from
 * the time alone.
 */
#include "engine/ui/Rays.h"

#include "base/Time.h"

#include <numbers>

namespace Engine {

void Rays::BuildMesh(Mesh& mesh)
{
    constexpr int32_t count = 14;
    constexpr float angle = std::numbers::pi_v<float> / count; // as wide as the dark between two
    // One turn takes 30 seconds. The remainder is taken before the change to float, which would
    // make the steps coarser as the time grows.
    auto turned = static_cast<float>(std::fmod(Time::Now(), 30) / 30 * 2 * std::numbers::pi);
    Rect rect = RectOf(*this)->GetRect();
    float reach = std::min(rect.width, rect.height) / 2;
    Color32 near = GetColor().WithAlpha(1).ToBytes(), far = GetColor().WithAlpha(0).ToBytes();
    Vertex middle{rect.Center(), near}, last;
    for (int32_t edge = 0; edge < 2 * count; ++edge) {
        float turn = angle * static_cast<float>(edge) - turned;
        Vec2 way(std::cos(turn), std::sin(turn));
        Vertex end{middle.position + reach * way, far};
        Vec2 aside = Vec2(way.y, -way.x) * (edge % 2 ? -1.5f : 1.5f); // a soft edge, out of the ray
        mesh.triangles.insert(mesh.triangles.end(), {middle, end, {middle.position + aside, far}});
        // An even edge begins a ray and the odd one after it closes it, so the gaps stay empty and
        // `last` is set before it is read.
        if (edge % 2)
            mesh.triangles.insert(mesh.triangles.end(), {middle, last, end});
        last = end;
    }
}

}
