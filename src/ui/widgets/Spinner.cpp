/*
 * Replaces the mesh with a three-quarter ring, turned according to the clock.
 */
#include "ui/widgets/Spinner.h"

#include "base/Time.h"
#include "engine/assets/Theme.h"

namespace Game {

void Spinner::ChangeMesh(Mesh& mesh)
{
    constexpr double secondsPerTurn = 0.6;
    constexpr float degreesOfArc = 270;

    Rect rect = RectOf(*this)->GetRect();
    float side = std::clamp(rect.width * 0.2f, 40.f, 140.f);
    Area arc =
        Area::Frame(Rect::Between(rect.Center() - side / 2, rect.Center() + side / 2), side / 2, side / 8);
    arc.part = degreesOfArc / 360;
    // The remainder is taken as a double, before precision is lost: 0.75 s is 1.25 turns, thus -90
    // degrees.
    arc.start = static_cast<float>(-360 * std::fmod(Time::Now() / secondsPerTurn, 1));

    mesh.Clear();
    mesh.areas.push_back({arc, Theme::azure});
}

}
