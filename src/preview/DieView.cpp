/*
 * Animates a die that is thrown in from the side and ends with a chosen number on top. Fall places
 * it and plays a clip that MakeFall builds anew for each throw.
 */
#include "preview/DieView.h"

#include "base/Ease.h"
#include "base/LooksRandom.h"
#include "base/Rotation.h"
#include "engine/render/SolidMesh.h"
#include "engine/scene/Transform.h"

#include <cmath>
#include <numbers>

namespace Preview {

Task<bool> DieView::Fall(int32_t number, const Vec3& place)
{
    Object()->SetActive(true);
    GetTransform()->SetLocalPosition(place);
    auto player = Object()->Get<ClipPlayer>();
    player->SetClip("fall", MakeFall(number));
    return player->Play("fall")->Completed();
}

// It comes in from the side, bounces, and tumbles until the number is on top.
Clip DieView::MakeFall(int32_t number) const
{
    Vec3 start(LooksRandom::Range(1.5f, 2.5f), 3, LooksRandom::Range(-3.f, -2.f));
    // First brings the number's side to the top, then turns the die about the vertical, which
    // leaves the number there.
    Quat end = Rotation::About({0, 1, 0}, LooksRandom::Range(0.f, 90.f)) *
               Rotation::Between(DieSide(number), {0, 1, 0});
    Vec3 axis = LooksRandom::InSphere() + Vec3(1, 0, 0);
    constexpr float length = 0.9f;

    return {.length = length, .pose = [=](SceneObject& object, float seconds) {
                auto die = object.Get<DieView>();
                float way = Apply(Ease::OutQuad, seconds / length);
                // The die touches the ground where the cosine is zero, at 0.2, 0.6 and 1 of the
                // way, and the last factor lowers each bounce.
                float bounce = std::abs(std::cos(way * 2.5f * std::numbers::pi_v<float>)) * (1 - way);
                Vec3 position = start * (1 - way);
                die->shadow->SetLocalPosition({position.x, 0.01f, position.z});
                position.y = size / 2 + start.y * bounce;
                die->body->SetLocalPosition(position);
                // Two full turns unwind to none, so the die stops exactly at end.
                die->body->SetLocalRotation(Rotation::About(axis, 720 * (1 - way)) * end);
            }};
}

}
