#include "engine/ui/Rays.h"

#include "base/Time.h"

#include <numbers>

namespace Engine {

void Rays::OnUpdate()
{
    constexpr float degreesPerSecond = 12;
    GetTransform()->Rotate({0, 0, 1}, -degreesPerSecond * Time::Delta());
}

void Rays::BuildMesh(Mesh& mesh)
{
    constexpr int32_t count = 14;
    constexpr float angle = std::numbers::pi_v<float> / count; // as wide as the dark between two
    Rect rect = RectOf(*this)->GetRect();
    float reach = std::min(rect.width, rect.height) / 2;
    Color32 near = GetColor().WithAlpha(1).ToBytes(), far = GetColor().WithAlpha(0).ToBytes();
    auto end = [&](int32_t edge) {
        float turn = angle * static_cast<float>(edge);
        return Vertex{rect.Center() + reach * Vec2(std::cos(turn), std::sin(turn)), far};
    };
    for (int32_t ray = 0; ray < count; ++ray)
        mesh.triangles.insert(mesh.triangles.end(), {{rect.Center(), near}, end(2 * ray), end(2 * ray + 1)});
}

}
