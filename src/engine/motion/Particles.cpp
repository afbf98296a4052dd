/*
 * Draws three effects as dots and blocks that are handed to a SolidPainter whenever AddTo is
 * called. The burst and the paper keep no state for a single dot: each place, size and colour is
 * worked out anew from the dot's index and a time, so the same moment gives the same picture. The
 * burst's time is set by Restart, moved by PlayFrame and read by AddTo, while the paper reads the
 * clock alone. The trail differs in that it records positions in OnLateUpdate and draws them until
 * they are too old.
 */
#include "engine/motion/Particles.h"

#include "base/Ease.h"
#include "base/Numbers.h"
#include "base/Time.h"
#include "engine/assets/Theme.h"
#include "engine/render/SolidPainter.h"
#include "engine/scene/Property.h"
#include "engine/scene/Transform.h"

#include <glm/gtc/matrix_transform.hpp>

namespace Engine {

static void AddDot(SolidPainter& painter, const Mat4& toWorld, const Vec3& position, float size, Color color)
{
    // The scale is applied first, so it sizes the dot about its own middle and leaves the position
    // as it is.
    painter.AddSpark(glm::scale(glm::translate(toWorld, position), Vec3(size)), color);
}

// How far particles fly, in the object's own units: half of a rectangle, or one unit in space.
static float ReachOf(const Transform& transform)
{
    // A rectangle of 200 by 80 gives 40. One without width gives 1.
    Rect rect = transform.GetRect();
    return rect.width > 0 ? std::min(rect.width, rect.height) / 2 : 1;
}

// Numbers from 0 to 1 that lie well apart.
static float Spread(int index, float step)
{
    // Keeps the fraction only: index 2 with a step of 0.618 makes 1.236 and so 0.236. Different
    // steps give one dot several values that seem unrelated.
    float number = static_cast<float>(index) * step;
    return number - std::floor(number);
}

// --- Particles

void Particles::Play()
{
    if (!_isPlaying)
        Restart();
}

void Particles::Stop()
{
    _isPlaying = false;
}

void Particles::Restart()
{
    _isPlaying = true;
    _time = 0;
    // PlayFrame skips this frame, so that the burst isn't moved on by time that passed before it
    // began.
    _frame = Time::Frame();
}

void Particles::OnEnable()
{
    if (playsAtOnce)
        Restart();
}

void Particles::PlayFrame(float seconds)
{
    if (!_isPlaying || _frame == Time::Frame())
        return;
    _time += seconds;
    if (_time < length)
        return;
    // With a length of 1, a time of 2.3 goes on at 0.3 when looping. A length of 0 always ends
    // here, as fmod by 0 would yield no number.
    _isPlaying = isLooping && length > 0;
    _time = _isPlaying ? std::fmod(_time, length) : 0;
}

void Particles::AddTo(SolidPainter& painter) const
{
    if (!_isPlaying)
        return;
    constexpr int dots = 24;
    float part = length > 0 ? _time / length : 0;
    // The flight slows down while the fall gathers speed: at half the time a dot has flown 0.875
    // of its way, but fallen is only 0.25.
    float flown = Apply(Ease::OutCubic, part), fallen = part * part;
    Vec3 center(GetTransform()->GetRect().Center(), 0);
    float reach = ReachOf(*GetTransform());
    for (int i = 0; i < dots; ++i) {
        // The particles look thrown at random, and the same each time.
        float angle = 6.2832f * Spread(i, 0.618f), force = 0.4f + 0.6f * Spread(i, 0.755f);
        Vec3 way = Vec3(std::cos(angle), std::sin(angle), 0) * (force * flown) - Vec3(0, 0.4f * fallen, 0);
        float size = (0.06f + 0.1f * Spread(i, 0.414f)) * (1 - fallen);
        // Fallen also shrinks the dot and takes its alpha away, so both reach 0 at the end of the
        // pass and nothing pops out of sight.
        AddDot(painter, GetTransform()->ToWorldMatrix(), center + way * reach, size * reach,
            Mix(color, Colors::white, 0.6f * Spread(i, 0.303f)).WithAlpha(color.a * (1 - fallen)));
    }
}

const std::vector<Property>& Particles::Properties() const
{
    static const auto properties =
        JoinProperties(Component::Properties(), {
                                                    {"color", &Particles::color},
                                                    {"length", &Particles::length},
                                                    {"isLooping", &Particles::isLooping},
                                                    {"playsAtOnce", &Particles::playsAtOnce},
                                                });
    return properties;
}

// --- Confetti

void Confetti::AddTo(SolidPainter& painter) const
{
    constexpr int scraps = 40;
    const Color colors[] = {
        Theme::coral, Theme::amber, Theme::leaf, Theme::grape, Colors::white, Theme::orange, Theme::azure};
    Rect rect = GetTransform()->GetRect();
    // Wrapped before it becomes a float, since a large float has steps too coarse for smooth
    // movement.
    float seconds = static_cast<float>(std::fmod(Time::Now(), 3600));
    for (int i = 0; i < scraps; ++i) {
        // The square keeps the scraps from meeting in heaps again and again.
        float way = Spread(i, 0.618f) + seconds * (0.05f + 0.04f * Spread(i * i, 0.755f));
        float near = Spread(i, 0.414f);
        // The square crowds the scraps towards the edges: 0.5 becomes 0.065 of the width, and 0.26
        // is the most before the slight sway.
        float inwards = 0.26f * near * near + 0.01f * std::sin(seconds + static_cast<float>(i));
        // Odd scraps take one side, even ones the other. Only the fraction of the way counts, so a
        // scrap that has left at -0.05 comes in again at 1.05, both just outside the rectangle.
        Vec2 part(i % 2 ? inwards : 1 - inwards, 1.05f - 1.1f * (way - std::floor(way)));
        Mat4 place =
            glm::translate(GetTransform()->ToWorldMatrix(), Vec3(rect.Min() + rect.Size() * part, 0));
        // A block lies flat. Raised this far it still lies in the sun.
        float raised = 1 + 0.4f * std::sin(2 * seconds + static_cast<float>(i));
        place = glm::rotate(place, -raised, {1, 0, 0});
        place = glm::rotate(place, 6.2832f * Spread(i, 0.303f) + 0.5f * seconds, {0, 1, 0});
        Vec3 size(34 + 18 * Spread(i, 0.271f), 1, 30);
        painter.Add(SolidKind::Block, glm::scale(place, size), colors[i % std::size(colors)]);
    }
}

// --- Trail

void Trail::OnLateUpdate()
{
    std::erase_if(_points, [this](const Point& point) { return point.time + time < Time::Now(); });
    Vec3 position = GetTransform()->Position();
    // At rest no point is added, so the trail fades away behind a thing that has stopped.
    if (_points.empty() || _points.back().position != position)
        _points.push_back({position, Time::Now()});
}

void Trail::AddTo(SolidPainter& painter) const
{
    // The points are in the world and drawn with an identity matrix, so the object's scale must be
    // worked in here.
    float size = 0.1f * ReachOf(*GetTransform()) * GetTransform()->WorldScale().x;
    for (const Point& point : _points) {
        // With a time of 0.5, a point 0.2 seconds old has an age of 0.4 and keeps 60% of the
        // alpha.
        float age = time > 0 ? static_cast<float>(Time::Now() - point.time) / time : 1;
        AddDot(painter, Mat4(1), point.position, size, color.WithAlpha(color.a * (1 - Clamp01(age))));
    }
}

}
