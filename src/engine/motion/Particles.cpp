#include "engine/motion/Particles.h"

#include "base/Numbers.h"
#include "base/Time.h"
#include "engine/render/SolidPainter.h"
#include "engine/scene/Property.h"
#include "engine/scene/Transform.h"

#include <glm/gtc/matrix_transform.hpp>

namespace Engine {

static void AddDot(SolidPainter& painter, const Mat4& toWorld, const Vec3& position, float size, Color color)
{
    painter.Add(SolidKind::Sphere, glm::scale(glm::translate(toWorld, position), Vec3(size)), color);
}

// In its own units: half of a rectangle, or one unit in space.
static float ReachOf(const Transform& transform)
{
    Rect rect = transform.GetRect();
    return rect.width > 0 ? std::min(rect.width, rect.height) / 2 : 1;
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
    _isPlaying = isLooping && length > 0;
    _time = _isPlaying ? std::fmod(_time, length) : 0;
}

void Particles::AddTo(SolidPainter& painter) const
{
    if (!_isPlaying)
        return;
    constexpr int dots = 7;
    float part = length > 0 ? _time / length : 0;
    Vec3 center(GetTransform()->GetRect().Center(), 0);
    float reach = ReachOf(*GetTransform());
    for (int i = 0; i < dots; ++i) {
        float angle = 6.2832f * static_cast<float>(i) / dots;
        Vec3 way = Vec3(std::cos(angle), std::sin(angle), 0) * (reach * part);
        AddDot(painter, GetTransform()->ToWorldMatrix(), center + way, reach * 0.15f,
            color.WithAlpha(color.a * (1 - part)));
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

// --- Trail

void Trail::OnLateUpdate()
{
    std::erase_if(_points, [this](const Point& point) { return point.time + time < Time::Now(); });
    Vec3 position = GetTransform()->Position();
    if (_points.empty() || _points.back().position != position)
        _points.push_back({position, Time::Now()});
}

void Trail::AddTo(SolidPainter& painter) const
{
    float size = 0.1f * ReachOf(*GetTransform()) * GetTransform()->WorldScale().x;
    for (const Point& point : _points) {
        float age = time > 0 ? static_cast<float>(Time::Now() - point.time) / time : 1;
        AddDot(painter, Mat4(1), point.position, size, color.WithAlpha(color.a * (1 - Clamp01(age))));
    }
}

}
