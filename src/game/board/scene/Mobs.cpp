/*
 * Moves the small figures around the board, none of which affects the game. Strollers and shuttles
 * run endless routines that start when they are enabled, while a car computes its place anew in
 * each update from the distance it has come. Strollers walk from corner to corner of a closed
 * ring, and shuttles jump back to their beginning after each trip.
 */
#include "game/board/scene/Mobs.h"

#include "base/LooksRandom.h"
#include "base/Rotation.h"
#include "base/Time.h"
#include "base/Waits.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Transform.h"

#include <glm/gtc/quaternion.hpp>

namespace Game {

constexpr float ground = -0.1f;

// The corners of the strollers' way, which lies between the street and the houses.
static constexpr Vec3 strollersWay[] = {{0, ground, -5}, {-2.62f, ground, -2.62f}, {-5, ground, 0},
    {-2.62f, ground, 2.62f}, {0, ground, 5}, {2.62f, ground, 2.62f}, {5, ground, 0}, {2.62f, ground, -2.62f}};

Routine Stroller::Walk()
{
    size_t next = size_t(start);
    // The start is used as an index unchanged, so it must lie between 0 and 7. Only later corners
    // wrap around.
    GetTransform()->SetLocalPosition(strollersWay[next]);
    for (;;) {
        next = (next + 1) % std::size(strollersWay);
        Vec3 aside = LooksRandom::InSphere() * 0.07f;
        co_await WalkTo(strollersWay[next] + Vec3(aside.x, 0, aside.z));
        if (LooksRandom::Range(0, 3) == 0)
            co_await Seconds(LooksRandom::Range(1.f, 3.f));
    }
}

Routine Stroller::WalkTo(Vec3 target)
{
    constexpr float speed = 0.35f, stepsPerUnit = 22;
    Vec3 from = GetTransform()->LocalPosition();
    Quat turn = Rotation::Look(target - from);
    float length = distance(from, target);
    // The way grows with time, not with frames, so the pace is the same at any frame rate. If the
    // length is 0, the loop and its division are skipped. The walk may end a little short of the
    // target; the next one begins from the place really reached.
    for (float way = 0; way < length; way += speed * Time::Delta()) {
        GetTransform()->SetLocalPosition(from + (target - from) * (way / length));
        GetTransform()->SetLocalRotation(
            Rotation::Slerp(GetTransform()->LocalRotation(), turn, 5 * Time::Delta()));
        body->SetLocalPosition({0, 0.02f * std::abs(std::sin(way * stepsPerUnit)), 0});
        co_await NextFrame();
    }
}

Routine Shuttle::Sail()
{
    constexpr float speed = 0.4f, pause = 10;
    for (;;) {
        GetTransform()->SetLocalPosition(from);
        co_await Tween::Move(GetTransform(), to, distance(from, to) / speed).With(Ease::InOutSine);
        co_await Seconds(pause);
    }
}

// The street is a square with round corners. Each quarter leads from the middle of one side to that of the
// next.
void Car::OnUpdate()
{
    // With these numbers straight is 2.67, arc about 1.1 and quarter about 6.44, so a full round
    // of 25.76 takes some 29 seconds.
    constexpr float half = 3.37f, radius = 0.7f, straight = half - radius;
    constexpr float arc = radius * std::numbers::pi_v<float> / 2, quarter = 2 * straight + arc;
    constexpr float speed = 0.9f;

    way = std::fmod(way + speed * Time::Delta(), 4 * quarter);
    float part = std::fmod(way, quarter);
    // Stays 0 on the first straight, grows to 90 along the arc, and stays 90 on the second. At
    // part 3 it is about 27.
    float turn = glm::clamp((part - straight) / arc, 0.f, 1.f) * 90;
    Vec3 place(std::min(part, straight), ground, -half);
    if (turn > 0) {
        Vec3 pivot(straight, ground, -straight);
        place = pivot + Rotation::About({0, 1, 0}, -turn) * Vec3(0, 0, -radius);
        place.z += std::max(0.f, part - straight - arc);
    }
    // The same quarter serves all four, turned by another 90 degrees each time. The 45 is there
    // because the street's square stands on its corner.
    Quat side = Rotation::About({0, 1, 0}, 45 - 90 * std::floor(way / quarter));
    GetTransform()->SetLocalPosition(side * place);
    GetTransform()->SetLocalRotation(side * Rotation::About({0, 1, 0}, 90 - turn));
}

}
