#include "preview/DieView.h"

#include "base/Ease.h"
#include "base/LooksRandom.h"
#include "base/Rotation.h"
#include "engine/render/SolidMesh.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

#include <cmath>
#include <numbers>

namespace Preview {

Task<bool> DieView::Fall(int32_t number, const Vec3& place)
{
    Object()->SetActive(true);
    auto player = Object()->Get<ClipPlayer>();
    player->SetClip("fall", MakeFall(number, place));
    return player->Play("fall")->Completed();
}

// It comes in from the side, bounces, and tumbles until the number is on top.
Clip DieView::MakeFall(int32_t number, const Vec3& place)
{
    Vec3 start = place + Vec3(LooksRandom::Range(2.f, 3.f), 5, LooksRandom::Range(-4.f, -3.f));
    Quat end = Rotation::About({0, 1, 0}, LooksRandom::Range(0.f, 90.f)) *
               Rotation::Between(DieSide(number), {0, 1, 0});
    Vec3 axis = LooksRandom::InSphere() + Vec3(1, 0, 0);
    constexpr float length = 0.9f;

    return {.length = length, .pose = [=](SceneObject& die, float seconds) {
                float way = Apply(Ease::OutQuad, seconds / length);
                float bounce = std::abs(std::cos(way * 2.5f * std::numbers::pi_v<float>)) * (1 - way);
                Vec3 position = glm::mix(start, place, way);
                position.y = place.y + (start.y - place.y) * bounce;
                die.GetTransform()->SetLocalPosition(position);
                die.GetTransform()->SetLocalRotation(Rotation::About(axis, 720 * (1 - way)) * end);
            }};
}

}
