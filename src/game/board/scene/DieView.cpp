/*
 * Throws one die along a path worked out backwards from its end, so that the number drawn
 * beforehand lands on top. Fall lets Turn set the final rotation, reads it, and then plays a
 * flight that arrives there, with its height taken from the table of bounces. A new fall first
 * stops the one still running.
 */
#include "game/board/scene/DieView.h"

#include "base/LooksRandom.h"
#include "base/Rotation.h"
#include "game/board/scene/BoardHelper.h"

#include <glm/gtc/quaternion.hpp>

namespace Game {

namespace {

constexpr float fallSeconds = 0.7f;

// A part of the die's fall, from one touch of the ground to the next one. The first begins in the middle of
// its arc.
struct Bounce {
    float begin, end, height;
};
constexpr Bounce bounces[] = {{-0.3f, 0.3f, 2.6f}, {0.3f, 0.5f, 0.45f}, {0.5f, 0.62f, 0.12f}};

float HeightAt(float seconds)
{
    // The bounces must adjoin in order of time, since the first one that isn't over is taken. At 0
    // seconds the way is 0.5, which gives the full 2.6; at 0.4 the second bounce is at its top,
    // 0.45.
    for (const Bounce& bounce : bounces) {
        float way = (seconds - bounce.begin) / (bounce.end - bounce.begin);
        if (way < 1)
            return 4 * way * (1 - way) * bounce.height;
    }
    return 0;
}

}

Tween DieView::Fall(int32_t number, const Vec3& place)
{
    Tween::KillAll(this);
    GetTransform()->SetLocalPosition(place + Vec3(0, BoardHelper::lawnHeight, 0));
    GetTransform()->SetLocalScale(Vec3(1));
    Turn(number);

    Quat end = body->GetTransform()->LocalRotation();
    Vec3 chance = LooksRandom::InSphere() * 0.6f;
    Vec3 start = Vec3(chance.x, 0, chance.z) - 2.2f * Normalized(place); // over the middle of the board
    Vec3 axis = cross(Vec3(0, 1, 0), -start) + chance;
    auto pose = [=, this](float seconds) {
        float left = 1 - Apply(Ease::OutQuad, seconds / fallSeconds);
        Vec3 ground = start * left;
        shadow->SetLocalPosition({ground.x, 0.004f, ground.z});
        body->GetTransform()->SetLocalPosition(ground + Vec3(0, body->size.y / 2 + HeightAt(seconds), 0));
        // At the end left is 0, so two full turns finish exactly at the rotation from Turn.
        body->GetTransform()->SetLocalRotation(Rotation::About(axis, -720 * left) * end);
    };
    pose(0);
    // Linear, because HeightAt needs real seconds; pose eases the slide itself.
    return Tween::Change<float>(this, 0, fallSeconds, fallSeconds, pose).With(Ease::Linear);
}

void DieView::Turn(int32_t number)
{
    constexpr Vec3 up(0, 1, 0);
    body->GetTransform()->SetLocalRotation(
        Rotation::About(up, LooksRandom::Range(10.f, 80.f)) * Rotation::Between(DieSide(number), up));
}

}
